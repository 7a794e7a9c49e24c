#include "poker/mobile/minigame/ScratchersSoundController.h"

#include "poker/data/minigame/ScratchersData.h"
#include "poker/events/ScratchersDataEvent.h"
#include "poker/mobile/resources/playSound.h"

namespace poker {

void ScratchersSoundController::construct() {
  using Self = ScratchersSoundController;
  bag_.listen(data_.get(), ScratchersDataEvent::SCRATCHERS_BUY, this, &Self::onBuy);
  bag_.listen(data_.get(), ScratchersDataEvent::SCRATCHERS_WASTED, this, &Self::onWasted);
  bag_.listen(popup_.get(), ScratchersEvent::UTILIZE_BUTTON, this, &Self::onNext);
  bag_.listen(popup_.get(), ScratchersEvent::SCRATCH_SCRATCHING, this, &Self::onScratching);
  bag_.listen(popup_.get(), ScratchersEvent::TAB, this, &Self::onTab);
}

void ScratchersSoundController::onBuy() { playSound(Sounds::SCRATCH_BUY); }
void ScratchersSoundController::onNext() { playSound(Sounds::SCRATCH_NEW); }
void ScratchersSoundController::onScratching() { playSound(Sounds::SCRATCH_SOUND()); }
void ScratchersSoundController::onTab() { playSound(Sounds::SWAP_TICKETS_SOUND()); }

void ScratchersSoundController::onWasted(rt::Event& event) {
  const auto* ticket = dynamic_cast<const ScratchersTicketData*>(event.target());
  playSound(ticket && ticket->prize() > 0 ? Sounds::SCRATCH_WIN : Sounds::SCRATCH_LOSE);
}

}  // namespace poker
