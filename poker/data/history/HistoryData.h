#pragma once

#include "poker/data/user/UserAssetData.h"

namespace poker {

// A user's money history.
class HistoryData : public UserAssetDataContainer {
  RT_CLASS(HistoryData, UserAssetDataContainer)
};

}  // namespace poker
