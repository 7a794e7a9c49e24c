#include "poker/mobile/theme/Fonts.h"

#include "core/application/ApplicationInitializer.h"
#include "core/l10n/L10NInitializer.h"
#include "core/l10n/L10NLocales.h"

namespace poker {

std::string_view playerLanguage() {
  const core::L10NInitializer* l10n = core::ApplicationInitializer::l10n();
  return l10n ? std::string_view(l10n->lang) : std::string_view();
}

std::string Font::name() const {
  const std::string_view language = playerLanguage();
  if (language == core::L10NLocales::LANG_NAME_CN) return chinese_;
  if (language == core::L10NLocales::LANG_NAME_AR) return arabic_;
  return name_;
}

}  // namespace poker
