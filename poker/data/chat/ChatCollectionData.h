#pragma once

#include "poker/data/tree/UniverseAssetData.h"

namespace poker {

// The open chats.
class ChatCollectionData : public UniverseAssetDataContainer {
  RT_CLASS(ChatCollectionData, UniverseAssetDataContainer)
};

}  // namespace poker
