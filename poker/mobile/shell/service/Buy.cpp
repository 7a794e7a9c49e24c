#include "poker/mobile/shell/service/Buy.h"

#include "poker/core/service/CoreServiceComponentCollection.h"
#include "poker/core/service/Service.h"
#include "poker/events/BuyEvent.h"
#include "poker/mobile/I.h"
#include "poker/mobile/PopupRouter.h"
#include "poker/mobile/shell/service/Lack.h"
#include "poker/mobile/show/Bank.h"

namespace poker {

void Buy::assemble() {
  Buy_::assemble();
  subcomponents().add<Lack>();
}

void Buy::initialize_() {
  Buy_::initialize_();
  bag.listen(&core(), BuyEvent::UNAVAILABLE, this, &Buy::onUnavailable);
}

void Buy::onUnavailable() {
  if (I::view) I::view->show(ShowPaymentsUnavailable{});
}

}  // namespace poker
