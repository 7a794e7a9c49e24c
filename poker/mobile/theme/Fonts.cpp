#include "poker/mobile/theme/Fonts.h"

#include "core/application/ApplicationInitializer.h"
#include "core/l10n/L10NInitializer.h"
#include "core/l10n/L10NLocales.h"

namespace poker {

std::string Font::name() const {
  const core::L10NInitializer* l10n = core::ApplicationInitializer::l10n();
  if (!l10n) return name_;
  if (l10n->lang == core::L10NLocales::LANG_NAME_CN) return chinese_;
  if (l10n->lang == core::L10NLocales::LANG_NAME_AR) return arabic_;
  return name_;
}

}  // namespace poker
