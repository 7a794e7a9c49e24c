#pragma once

#include "poker/data/user/UserAssetData.h"

namespace poker {

// A user's balance.
class UserMoneyData : public UserAssetDataContainer {
  RT_CLASS(UserMoneyData, UserAssetDataContainer)
};

}  // namespace poker
