#include "poker/core/stats/StatsController_Shoot.h"

#include "poker/core/service/Service.h"
#include "poker/core/stats/Stats_.h"
#include "poker/data/UniverseData.h"
#include "poker/data/notification/NotificationCollectionData.h"
#include "poker/data/notification/ShootRoundResultNotificationData.h"

namespace poker {

void StatsController_Shoot::initialize_() {
  CoreServiceComponent::initialize_();
  universe()->notifications()->hear<ShootRoundResultNotificationData>(bag, this, &StatsController_Shoot::onResult);
}

void StatsController_Shoot::onResult(const ShootRoundResultNotificationData& result) {
  auto shoot = rt::make<ShootData>();
  shoot->readExternal(result.data()["tournament"]);
  shoot->userTourn()->readExternal(result.data()["user_tournament"]);
  core().stats()->factory().shoot("result", *shoot)->send();
}

}  // namespace poker
