#pragma once

#include "poker/core/service/CoreServiceComponent.h"
#include "poker/data/shoot/ShootCollectionData.h"

namespace poker {

class RoomsEvent;
class ShootDataEvent;
class ShootRoundResultNotificationData;
class ShootStartNotificationData;
class XProxyDataEvent;

// Takes the player's requests for shoot-out tournaments to the game servers, and keeps the list of these up to date
// while he is in their room. What can't be served is refused here already.
class ShootOut : public CoreServiceComponent {
  RT_CLASS(ShootOut, CoreServiceComponent)
 protected:
  void initialize_() override;
  void destroy_() override;

 private:
  // ---- Requests

  rt::Ref<ShootData> shootOf(ShootDataEvent& event);  // null for a request that is cancelled or names none
  void onEnter(ShootDataEvent& event);
  void onLeave(ShootDataEvent& event);
  void onJoin(ShootDataEvent& event);
  void onRetire(ShootDataEvent& event);
  void onSwitch(ShootDataEvent& event);
  bool canJoin(ShootData& shoot);
  bool canRetire(ShootData& shoot);
  bool require(bool condition, ShootData& shoot, const char* message);  // a refusal is an error of the tournament
  void lockRegistration();                                              // the servers take one at a time
  void unlockRegistration();

  void onEntered(const rt::Ref<ShootData>& shoot, const rt::Value& reply);
  void onLeft(const rt::Ref<ShootData>& shoot, const rt::Ref<RoomData>& from);
  enum class Tables : bool { All, Added };
  void readGroups(const rt::Value& groups, bool isFast, Tables which = Tables::All);

  // ---- What happens

  void onRoomStart(RoomsEvent& event);
  void onRoomEntered(RoomsEvent& event);
  void onRoomLeft(RoomsEvent& event);
  void onClosed();
  void onList(XProxyDataEvent& event);
  void onListRemoved(XProxyDataEvent& event);
  void onUpdate(XProxyDataEvent& event);
  void onTables(XProxyDataEvent& event);
  void onState(ShootDataEvent& event);
  void onBackend();
  void onUnknown(rt::Event& event);
  void onError();
  void onKnownError() {}  // being heard, it doesn't take the player out of the room
  void onStart(const ShootStartNotificationData& start);
  void onResult(const ShootRoundResultNotificationData& result);
  void goTo(const rt::Ref<ShootData>& shoot);
  static void disconnect(const rt::Ref<ShootData>& shoot);

  ShootCollectionData& shoots() const;

  std::string lastShootID_;  // where he was when he left the room
  rt::Alarm registrationLock_;
  core::Bag inRoom_;
  core::Bag inShoot_;
};

}  // namespace poker
