#pragma once

#include "poker/data/user/UserAssetData.h"

namespace poker {

// A user's statistics.
class UserStatistics : public UserAssetData {
  RT_CLASS(UserStatistics, UserAssetData)
};

}  // namespace poker
