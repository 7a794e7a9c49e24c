#include "poker/core/account/LevelUp.h"

#include "poker/core/account/Notifications_.h"
#include "poker/core/service/Service.h"
#include "poker/data/notification/NotificationDataType.h"
#include "poker/data/user/PokerUser.h"
#include "poker/events/UserDataEvent.h"

namespace poker {

void LevelUp::initializeLately_() {
  CoreServiceComponent::initializeLately_();
  bag.listen(core().me(), UserDataEvent::LEVEL_CHANGE, this, &LevelUp::onLevel);
}

void LevelUp::onLevel() {
  core().notifcations()->addFromServer(
      rt::map({{"id", 0}, {"type", int32_t{NotificationDataType::LOCAL_LEVELUP}}, {"value", core().me()->level()}}));
}

}  // namespace poker
