#include "poker/data/chat/ChatCollectionData.h"

#include <algorithm>

#include "core/social/Social.h"
#include "poker/data/chat/PrivateChatUnit.h"
#include "poker/data/common/IDExtractor.h"

namespace poker {

rt::Ref<ChatUnit> ChatCollectionData::getByType(int32_t type) const {
  if (type == ChatType::PRIVATE) return nullptr;
  Chats chats = getAllChats();
  auto found = std::ranges::find_if(chats, [type](const auto& chat) { return chat->type() == type; });
  return found == chats.end() ? nullptr : *found;
}

ChatCollectionData::Chats ChatCollectionData::privateList() const {
  Chats chats = getAllChats();
  std::erase_if(chats, [](const auto& chat) { return chat->type() != ChatType::PRIVATE; });
  std::ranges::sort(chats, {}, [](const auto& chat) { return chat->id(); });
  return chats;
}

rt::Ref<ChatUnit> ChatCollectionData::getPrivateById(std::string_view id) const {
  for (const auto& chat : privateList()) {
    if (chat->id() == id) return chat;
  }
  return nullptr;
}

void ChatCollectionData::deserialize(const In& in) {
  UniverseAssetDataContainer::deserialize(in);
  if (!in.has("$private")) return;
  maxCount_ = in.get("max_count", 0);
  maxUsersPerChat_ = in.get("group_max_participants", 0);
  singleIgnorePreiod_ = in.get("single_ignore_period", 0);
  in["list"].each([this](const In& one) { readPrivate(one); });
}

// Chats that the player has declined or left aren't added, nor are those that don't list their owner.
void ChatCollectionData::readPrivate(const In& in) {
  rt::Ref<PrivateChatUnit> chat(static_cast<PrivateChatUnit*>(getPrivateById(IDExtractor::get(in.value())).get()));
  if (!chat) chat = rt::make<PrivateChatUnit>();
  chat->readExternal(in);
  const int32_t state = chat->people().getState(social::Social().myself->id());
  if (!chat->parent() && state <= ChatPrivateUserData::USER_STATE_ACCEPTED && chat->users->has(chat->ownerID())) {
    addChild(chat);
  }
}

}  // namespace poker
