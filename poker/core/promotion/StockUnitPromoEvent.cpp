#include "poker/core/promotion/StockUnitPromoEvent.h"

#include "poker/data/UniverseData.h"
#include "poker/data/config/ConfigurationData.h"
#include "poker/data/content/StockContentData.h"

namespace poker {

rt::Ref<StockContentData> StockUnitPromoEvent::createContent() const {
  auto content = rt::make<StockContentData>("event");
  content->setIdent(ident());
  content->setIconIdent(ident());
  return content;
}

bool StockUnitPromoEvent::availableForStart() { return universe()->config()->isEventActive(ident()); }

void StockUnitPromoEvent::activate() {
  const rt::Value event = universe()->config()->getEventData(ident());
  if (!event.isEmpty()) setSocialAction(rt::make<social::Action>(event));
  StockUnit::activate();
}

}  // namespace poker
