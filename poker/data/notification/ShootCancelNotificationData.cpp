#include "poker/data/notification/ShootCancelNotificationData.h"

#include "core/application/Application.h"
#include "poker/data/location/ChaseTargetData.h"

namespace poker {

void ShootCancelNotificationData::deserialize(const In& in) {
  NotificationData::deserialize(in);
  const In told(data());
  told("refund", *refund_);
  nextProto_ = nullptr;
  if (told["next_tourn"].value().map()) {
    nextProto_ = rt::make<ShootData>();
    told("next_tourn", *nextProto_);
    const auto& begin = nextProto_->dateBegin();
    if (!begin || begin->epoch() <= core::Application::srvnow().epoch()) nextProto_ = nullptr;
  }
  told("tourn", *canceledProto_);
  told("reason", reason_);
}

rt::Ref<ChaseTargetData> ShootCancelNotificationData::getChaseTarget() {
  auto target = rt::make<ChaseTargetData>();
  if (nextProto_) target->setShootID(nextProto_->id());
  return target;
}

}  // namespace poker
