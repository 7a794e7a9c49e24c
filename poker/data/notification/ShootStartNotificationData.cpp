#include "poker/data/notification/ShootStartNotificationData.h"

#include "poker/data/location/ChaseTargetData.h"
#include "poker/data/location/ShootOutTableParamsData.h"

namespace poker {

void ShootStartNotificationData::deserialize(const In& in) {
  NotificationData::deserialize(in);
  const In told(data());
  const rt::Value& location = data()["location"];
  backendId_ = rt::fromValue<std::string>(location.at(0));
  tableIdx_ = location.at(1).toInt();
  startDate_.reset();
  told("date_start", startDate_);
  told("tourn", *shoot_);
  if (uint32_t round = 0; told("round", round)) shoot_->round()->setNumber(round);
  kickDate_.reset();
  if (told.has("kick_tmt") && date()) {
    kickDate_.emplace(static_cast<double>(date()->from.epoch()) + told.get("kick_tmt", 0.0));
  }
}

rt::Ref<ChaseTargetData> ShootStartNotificationData::getChaseTarget() {
  auto target = rt::make<ChaseTargetData>();
  target->setBackendID(backendId_);
  target->setShootID(shoot_->id());
  const auto round = static_cast<int32_t>(shoot_->round()->number());
  target->setTable(rt::make<ShootOutTableParamsData>(shoot_->id(), round, tableIdx_));
  return target;
}

}  // namespace poker
