#include "poker/mobile/shell/service/MasterVersionControl.h"

#include "poker/core/service/Service.h"
#include "poker/events/MasterVersionControlEvent.h"
#include "poker/mobile/I.h"
#include "poker/mobile/IMobilePoker.h"
#include "poker/mobile/PopupRouter.h"
#include "poker/mobile/show/Popups.h"

namespace poker {

void MasterVersionControl::preinit_() {
  MasterVersionControl_::preinit_();
  bag.listen(&core(), MasterVersionControlEvent::GLOBAL_RELOAD, this, &MasterVersionControl::onGlobalReload);
}

void MasterVersionControl::onGlobalReload() {
  globalReload_ = true;
  // No popup can be shown yet.
  if (!I::view) return I::poker->logout({.forgetProvider = false, .logoutProvider = false});
  I::view->show(ShowDeprecated{});
}

}  // namespace poker
