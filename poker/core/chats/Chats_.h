#pragma once

#include <set>
#include <string>

#include "poker/core/service/CoreServiceComponent.h"
#include "poker/data/chat/ChatCollectionData.h"

namespace poker {

class ChatEvent;
class ChatMessageEvent;
class ChatUserEvent;
class GameLaunchEvent;
class PrivateChats;
class RoomsEvent;
class XProxyDataEvent;

// Opens the chats of the room, the table and the moderators and closes them, takes the players' requests to the game
// servers, and what these tell to the chats. The coming and going of chats is repeated on the service.
class Chats_ : public CoreServiceComponent {
  RT_CLASS(Chats_, CoreServiceComponent)
 public:
  PrivateChats& prvts() const;

 protected:
  void assemble() override;
  void initializeOnConnectionEstablised_() override;
  void destroy_() override;

  bool checkBack(const XProxyDataEvent& event) const;  // it comes from where the player is

 private:
  // ---- Coming and going

  template <class T>
  rt::Ref<T> open(const rt::Ref<T>& chat);
  void drop(const rt::Ref<ChatUnit>& chat);
  void repeat(ChatEvent& event);
  void onRoomEntered(RoomsEvent& event);
  void onRoomLeft();
  void onGameOpened(GameLaunchEvent& event);
  void onGameClosed();
  void onClient(core::DataEvent& event);

  // Buddies that can read the room's chat are in it.
  void addBuddies();
  void onBuddiesLoaded(const std::vector<std::string>& ids);
  void onBuddyMoved(rt::Event& event);

  // ---- To the servers

  void send(ChatMessageEvent& request);
  void removeMessage(ChatMessageEvent& request);
  void banMessage(ChatMessageEvent& request);
  void banUser(ChatUserEvent& request);
  void ignoreAbuse(ChatMessageEvent& request);
  void removeAbused(ChatMessageEvent& request);
  void applyAbuse(ChatMessageEvent& request);

  // ---- From them

  void onMessage(XProxyDataEvent& event);
  void readAtTable(const rt::Value& message, const std::string& clientID);
  void onDeleted(XProxyDataEvent& event) { mark(event, MessageStatusType::DELETED); }
  void onAbused(XProxyDataEvent& event) { mark(event, MessageStatusType::ABBUSED); }
  void onAbusedTooOften(XProxyDataEvent& event) { mark(event, MessageStatusType::FREQUENT_ABBUSE); }
  void mark(XProxyDataEvent& event, int32_t status);
  void onBanned(XProxyDataEvent& event);
  void onComplaint(XProxyDataEvent& event);
  void onComplaintApplied(XProxyDataEvent& event);
  void onFlood(XProxyDataEvent& event);

  bool isDisabled() const;  // by the player
  ChatCollectionData& chats() const;

  std::set<std::string> awaitedBuddies_;  // whose profile is on its way
  core::Bag room_;
  core::Bag game_;
};

}  // namespace poker
