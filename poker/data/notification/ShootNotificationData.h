#pragma once

#include "poker/data/notification/NotificationData.h"
#include "poker/data/shoot/ShootData.h"

namespace poker {

// A shoot-out tournament begins for the player.
class ShootStartNotificationData : public NotificationData {
  RT_CLASS(ShootStartNotificationData, NotificationData)
 public:
  const rt::Ref<ShootData>& shoot() const { return shoot_; }
  const rt::Value& location() const { return data()["location"]; }  // [server, index of his table]

 protected:
  void deserialize(const In& in) override {
    NotificationData::deserialize(in);
    shoot_->readExternal(data()["tourn"]);
  }

 private:
  const rt::Ref<ShootData> shoot_ = link<ShootData>();
};

// How he has done in one of its rounds.
class ShootRoundResultNotificationData : public NotificationData {
  RT_CLASS(ShootRoundResultNotificationData, NotificationData)
 public:
  const rt::Value& userTournRawData() const { return data()["user_tournament"]; }  // its "tourn" is the tournament
};

}  // namespace poker
