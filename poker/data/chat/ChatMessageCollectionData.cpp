#include "poker/data/chat/ChatMessageCollectionData.h"

#include "poker/data/user/PokerUser.h"

namespace poker {

rt::Ref<ChatMessage> ChatMessageCollectionData::getById(const std::string& id) const {
  auto found = byID_.find(id);
  return found == byID_.end() ? nullptr : found->second;
}

ChatMessageCollectionData::Messages ChatMessageCollectionData::getByUserId(const std::string& userID) const {
  Messages messages = list();
  std::erase_if(messages, [&](const auto& one) { return !one->user || one->user->id() != userID; });
  return messages;
}

rt::Ref<ChatMessage> ChatMessageCollectionData::add(const rt::Ref<ChatMessage>& message) {
  return addAt(message, INT32_MAX);
}

rt::Ref<ChatMessage> ChatMessageCollectionData::addByDate(const rt::Ref<ChatMessage>& message) {
  Messages messages = list();
  auto later = std::ranges::find_if(messages, [&](const auto& one) { return one->dateEPOCH > message->dateEPOCH; });
  return addAt(message, static_cast<int32_t>(later - messages.begin()));
}

rt::Ref<ChatMessage> ChatMessageCollectionData::addAt(const rt::Ref<ChatMessage>& message, int32_t index) {
  if (message->id.empty()) message->id = "fake" + std::to_string(++lastFakeID_);
  if (byID_.contains(message->id)) return nullptr;
  while (children().size() >= maxCount) {
    removeChildAt(0);
    if (index != INT32_MAX) index = std::max(index - 1, 0);
  }
  byID_[message->id] = message;
  addChildAt(message, index);
  return message;
}

void ChatMessageCollectionData::removeChild_before(DataValueObject& child) {
  UniverseAssetDataContainer::removeChild_before(child);
  byID_.erase(static_cast<ChatMessage&>(child).id);
}

}  // namespace poker
