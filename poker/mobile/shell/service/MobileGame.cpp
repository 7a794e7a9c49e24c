#include "poker/mobile/shell/service/MobileGame.h"

#include "poker/core/entry/Tables.h"
#include "poker/core/service/Service.h"
#include "poker/data/UniverseData.h"
#include "poker/data/location/GodLocaionData.h"
#include "poker/events/GameLaunchEvent.h"
#include "poker/mobile/I.h"
#include "poker/mobile/PopupRouter.h"

namespace poker {

namespace {

struct ShowTable {};  // which nobody shows

}  // namespace

void MobileGame::initialize_() {
  Game::initialize_();
  bag.listen(&core(), GameLaunchEvent::CAN_OPEN, this, &MobileGame::refuse);
}

void MobileGame::refuse(GameLaunchEvent& event) {
  event.preventDefault();
  bag.after(0, [this] { leave(); });
}

void MobileGame::leave() {
  universe()->location()->chase()->cancel();
  if (core().tables()->canLeaveTable()) core().tables()->leaveTable();
  if (I::view) I::view->show(ShowTable{});
}

}  // namespace poker
