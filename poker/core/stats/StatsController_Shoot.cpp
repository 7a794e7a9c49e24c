#include "poker/core/stats/StatsController_Shoot.h"

#include "poker/core/service/Service.h"
#include "poker/core/stats/Stats_.h"
#include "poker/data/UniverseData.h"
#include "poker/data/notification/NotificationCollectionData.h"
#include "poker/data/notification/ShootRoundResultNotificationData.h"

namespace poker {

void StatsController_Shoot::initialize_() {
  CoreServiceComponent::initialize_();
  bag.listen(universe()->notifications(), core::DataEvent::ADDED, this, &StatsController_Shoot::onNotification);
}

void StatsController_Shoot::onNotification(core::DataEvent& event) {
  const auto* result = dynamic_cast<ShootRoundResultNotificationData*>(event.data.get());
  if (!result) return;
  auto shoot = rt::make<ShootData>();
  shoot->readExternal(result->data()["tournament"]);
  shoot->userTourn()->readExternal(result->data()["user_tournament"]);
  core().stats()->factory().shoot("result", *shoot)->send();
}

}  // namespace poker
