#include "poker/data/user/PreferenceData.h"

#include <cmath>

#include "poker/data/UniverseData.h"
#include "poker/data/config/ConfigurationData.h"
#include "poker/data/user/CountryCodeType.h"
#include "poker/events/PreferenceEvent.h"

namespace poker {
namespace {

int32_t normalize(std::string_view name, const rt::Value& value) {
  const std::string* code = value.text();
  if (name == PreferenceType::COUNTRY_FLAG && code && std::isnan(value.toNumber())) {
    return CountryCodeType::toNumber(*code);
  }
  return value.toInt();
}

}  // namespace

rt::Ref<core::BitData> PreferenceData::unpack(uint64_t packed) {
  using Type = PreferenceType;
  static const auto fields =
      core::BitData::makeMap({Type::HIDE_HISTORY,      1, Type::HIDE_VIP,     1, Type::VISUAL_AVATAR_SKIN,  4,
                              Type::VISUAL_TABLE_SKIN, 4, Type::ODDS_ENABLED, 1, Type::IGNORE_CHAT_INVITES, 1,
                              Type::COUNTRY_FLAG,      9, Type::LAYOUT,       2, Type::ONLY_BUDDY_GIFTS,    1,
                              Type::CHAT_DISABLED,     1});
  return rt::make<core::BitData>(std::to_string(packed), fields);  // a number would lose bits
}

int32_t PreferenceData::getValue(std::string_view name) const { return values_->get(name).toInt(); }

void PreferenceData::setValue(std::string_view name, const rt::Value& value) {
  if (!checkValueChanged(name, value)) return;
  int32_t number = normalize(name, value);
  values_->set(name, number);
  dispatch<PreferenceEvent>(PreferenceEvent::CHANGE, name, number);
}

bool PreferenceData::checkValueChanged(std::string_view name, const rt::Value& value) const {
  return getValue(name) != normalize(name, value);
}

int32_t PreferenceData::getLayout() const {
  int32_t chosen = getValue(PreferenceType::LAYOUT);
  if (!universe()) return chosen;
  const ConfigurationData* config = universe()->config();
  bool isFixed = config->defaultLayout() == PreferenceLayoutType::NEW || config->equalizerTest();
  return isFixed || chosen == PreferenceLayoutType::DEFAULT ? config->defaultLayout() : chosen;
}

void PreferenceData::deserialize(const In& in) {
  UserAssetData::deserialize(in);
  if (!in.value().isText() && !in.value().isNumber()) return;
  std::optional<uint64_t> packed = in.as<uint64_t>();
  if (!packed) return;
  rt::Ref<core::BitData> sent = unpack(*packed);
  for (const char* name : PreferenceType::LIST) setValue(name, sent->get(name));
}

}  // namespace poker
