#include "poker/data/move/RaisePresetData.h"

#include "core/l10n/Locale.h"

namespace poker {

std::string RaisePresetData::getLocalizedName() const {
  constexpr struct {
    std::string_view type;
    const char* key;
  } NAMES[] = {{RaisePresetType::MIN, core::textKey("PresetButton_min.text")},
               {RaisePresetType::X3, core::textKey("PresetButton_3X.text")},
               {RaisePresetType::HALF_BANK, core::textKey("PresetButton_halfBank.text")},
               {RaisePresetType::BANK, core::textKey("PresetButton_bank.text")},
               {RaisePresetType::ALLIN, core::textKey("PresetButton_allin.text")}};
  for (const auto& name : NAMES) {
    if (type == name.type) return core::getLocale(name.key);
  }
  return type;
}

}  // namespace poker
