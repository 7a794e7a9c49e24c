#pragma once

#include <string_view>

#include "core/utils/BitData.h"
#include "poker/data/user/PreferenceType.h"
#include "poker/data/user/UserAssetData.h"

namespace poker {

// What a user has chosen, by the names of `PreferenceType`. The server packs it into one number. It dispatches a
// `PreferenceEvent` for each change; sending the own player's changes is for whoever makes them.
class PreferenceData : public UserAssetData {
  RT_CLASS(PreferenceData, UserAssetData)
 public:
  int32_t getValue(std::string_view name) const;
  // Truths, numbers and their texts; for the flag a country's code, too. Throws for an unknown name and for a value
  // that has no room.
  void setValue(std::string_view name, const rt::Value& value);
  bool checkValueChanged(std::string_view name, const rt::Value& value) const;  // whether that would change it

  int32_t getLayout() const;  // the one to use, a `PreferenceLayoutType`

 protected:
  void deserialize(const In& in) override;

 private:
  static rt::Ref<core::BitData> unpack(uint64_t packed);

  rt::Ref<core::BitData> values_ = unpack(0);
};

}  // namespace poker
