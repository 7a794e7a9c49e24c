#pragma once

#include "poker/core/promotion/StockUnit.h"
#include "poker/data/notification/SupersonicOfferNotificationData.h"

namespace poker {

// The player may watch videos for chips. It runs for as long as the servers announce it, and keeps on the device when
// he has watched some, because they limit how many.
class StockUnitSupersonic : public StockUnit {
  RT_CLASS(StockUnitSupersonic, StockUnit)
 public:
  StockUnitSupersonic() : StockUnit(IDENT) {}
  static StockUnitSupersonic* current();  // null before the connection

  // Null before the first.
  const rt::Ref<SupersonicOfferNotificationData>& notification() const { return notification_; }
  bool unlimitedVideoOffer() const;
  bool videoOfferAvailable() const;  // now
  void videoWatched();               // whether or not to its end

  bool canCorruptPaymentConfig() const override { return true; }

 protected:
  void assemble() override;

 private:
  static constexpr const char* IDENT = "Supersonic";
  void onOffer(SupersonicOfferNotificationData& offer);
  void onOfferEnd(const SupersonicOfferNotificationData& offer);
  bool withinCaps() const;

  rt::Ref<SupersonicOfferNotificationData> notification_;
  core::Bag bag_;
};

}  // namespace poker
