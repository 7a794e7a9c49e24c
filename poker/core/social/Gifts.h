#pragma once

#include "core/shared/SharedInstance.h"
#include "poker/core/service/CoreServiceComponent.h"
#include "poker/data/gift/GiftCallbacks.h"

namespace poker {

class GiftDataEvent;
class GiftNotificationData;
class RoomsEvent;
class StockUnitEvent;

// Sends the player's gifts, and keeps his own ones in step with what the servers announce. The receivers' flights at a
// table are `GiftExchange`.
class Gifts : public CoreServiceComponent {
  RT_CLASS(Gifts, CoreServiceComponent)
 public:
  struct Present {
    std::string receiverID;
    std::string prototypeID;
    std::string type = GiftAccessType::PUBLIC;
    std::string message = {};
    int32_t count = 1;
    bool sn = false;            // his network tells him, too
    bool buddyRequest = false;  // and the player asks to be his friend
  };
  rt::Ref<GiftPresentCallback> present(const Present& present);
  // So many to each player who sits at the table and accepts gifts. Null where no table is open.
  rt::Ref<GiftPresentCallback> presentAll(const std::string& prototypeID, const std::string& message = {},
                                          int32_t count = 1);
  rt::Ref<GiftRemoveCallback> remove(const std::string& giftID);  // one of the player's own
  void sendAbuse(GiftData& gift);                                 // once an hour at most

 protected:
  void assemble() override;
  void initializeLately_() override;

 private:
  bool goesToTable(const Present& present) const;
  void report(const Present& present, bool toTable) const;  // for statistics
  bool isReported(const std::string& giftID);

  void holdBack(const std::string& kindID, int32_t count, GiftPresentCallback& callback);
  void giveBack(rt::Event& event);
  void onAskedWithGift(rt::Event& event);
  void take(const GiftNotificationData& notification);
  void onRoomEntered(RoomsEvent& event);
  void onGiftAdded(rt::Event& event);
  void onGiftRemoved(rt::Event& event);
  void endAnnouncement(const std::string& giftID) const;
  void onPromotion(StockUnitEvent& event);  // gifts cost less meanwhile

  rt::Ref<core::SharedInstance> abuses_;  // by the gift's id: until when the complaint counts
};

}  // namespace poker
