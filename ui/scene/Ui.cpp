#include "ui/scene/Ui.h"

#include "core/l10n/Locale.h"

namespace ui {

std::string localized(std::string_view key) { return core::getLocale(key); }

}  // namespace ui
