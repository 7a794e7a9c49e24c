#pragma once

#include "poker/data/user/UserAssetData.h"

namespace poker {

// A user's preferences.
class PreferenceData : public UserAssetData {
  RT_CLASS(PreferenceData, UserAssetData)
};

}  // namespace poker
