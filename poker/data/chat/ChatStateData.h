#pragma once

#include "poker/data/user/UserAssetData.h"

namespace poker {

// What a user may do in chats.
class ChatStateData : public UserAssetData {
  RT_CLASS(ChatStateData, UserAssetData)
};

}  // namespace poker
