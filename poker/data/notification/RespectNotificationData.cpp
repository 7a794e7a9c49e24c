#include "poker/data/notification/RespectNotificationData.h"

#include "core/utils/Platform.h"
#include "poker/data/UniverseData.h"
#include "poker/data/notification/NotificationCollectionData.h"

namespace poker {

bool RespectNotificationData::aggregate(NotificationData& other) {
  if (!isSum() || other.type() != type() || other.fromUserId() != fromUserId()) return false;
  setDate(other.date());
  if (other.value() > value() && !other.offline()) announce(other.value() - value());
  setValue(other.value());
  return true;
}

void RespectNotificationData::addedToUniverse() {
  if (isSum() && !offline()) announce(value());
}

void RespectNotificationData::announce(double amount) const {
  if (!core::Platform::mobile() || !universe()) return;
  universe()->notifications()->addChild(UniverseData::factory().createNotification(
      rt::map({{"id", "0"},
               {"type", int32_t{NotificationDataType::LOCAL_INSTANT_RESPECTS_PRESENT}},
               {"value", amount},
               {"from", sender()}})));
}

}  // namespace poker
