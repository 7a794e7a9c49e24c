#include "poker/mobile/shell/service/Buddies.h"

#include "core/l10n/Locale.h"
#include "poker/data/buddy/BuddyCollectionData.h"
#include "poker/data/proxy/LogicErrorType.h"
#include "poker/events/ErrorHandlerEvent.h"
#include "poker/mobile/I.h"
#include "poker/mobile/PopupRouter.h"

using core::getLocale;

namespace poker {

void Buddies::initialize_() {
  Buddies_::initialize_();
  bag.listen(&buddies(), LogicErrorType::ERR_ALREADY_REQUESTED, this, &Buddies::onAskedAlready);
  bag.listen(&buddies(), LogicErrorType::ERR_REQUEST_DELAY_ACTIVE, this, &Buddies::onDelay);
  bag.listen(&buddies(), LogicErrorType::ERR_MAX_COUNT_REACHED, this, &Buddies::onMaxCount);
  bag.listen(&buddies(), LogicErrorType::LOAD_FAILED, this, &Buddies::onLost);
}

void Buddies::onRequested() { I::view->showNotify(getLocale("ui.Buddies.asked")); }

void Buddies::onAskedAlready(ErrorHandlerEvent& event) {
  event.preventDefault();
  I::view->showNotify(getLocale("buddy.state.requested"));
}

void Buddies::onDelay(ErrorHandlerEvent& event) {
  event.preventDefault();
  I::view->showNotify(getLocale("buddy.request.error_delay"));
}

void Buddies::onMaxCount(ErrorHandlerEvent& event) {
  event.preventDefault();
  I::view->showNotify(getLocale("buddy.request.error_max_count"));
}

void Buddies::onLost(ErrorHandlerEvent& event) {
  event.preventDefault();
  I::view->showNotify(getLocale("chaseError.tcp_close"));
}

}  // namespace poker
