#include "poker/core/stats/StatsController_NRounds.h"

#include "poker/core/service/Service.h"
#include "poker/core/stats/Stats_.h"
#include "poker/core/table/Game.h"
#include "poker/data/SI.h"
#include "poker/data/UniverseData.h"
#include "poker/data/stock/StarsNroundsData.h"
#include "poker/data/table/NRoundsTablePrototypeData.h"
#include "poker/data/table/SNGResultData.h"
#include "poker/events/GameLaunchEvent.h"
#include "poker/events/GameSNGResultEvent.h"
#include "poker/events/GodLocationDataEvent.h"

namespace poker {

void StatsController_NRounds::initialize_() {
  CoreServiceComponent::initialize_();
  bag.listen(&core(), GameLaunchEvent::SUCCESSFULLY_OPENED, this, &StatsController_NRounds::onOpened);
  bag.listen(&core(), GameSNGResultEvent::TYPE, this, &StatsController_NRounds::onResult);
  bag.listen(universe(), ChaseTargetProviderDataEvent::REQUEST_CHASE, this, &StatsController_NRounds::onChaseRequest);
}

void StatsController_NRounds::popupShow() {
  const rt::Ref<core::SharedInstance> store = SI("Stats_NRounds");
  if (store->data()["popup"].toBool()) return;
  store->data().set("popup", 1);
  store->flush();
  core().stats()->factory().nRounds("first_popup_show")->send();
}

void StatsController_NRounds::onChaseRequest(ChaseTargetProviderDataEvent& event) {
  auto* ladder = dynamic_cast<NroundsData*>(event.target());
  if (!ladder) return;
  ladder_ = ladder;
  enterType_ = "manual";
}

void StatsController_NRounds::onOpened() {
  const TableData* table = core().game()->gameTable();
  const auto* group = table ? dynamic_cast<NRoundsTablePrototypeData*>(table->proto()) : nullptr;
  if (!group) return;
  auto record = core().stats()->factory().nRounds("enter_round" + std::to_string(group->round()));
  if (!enterType_.empty()) record->add_field("type/td8", enterType_);
  record->add_uint64("buyin", group->minBuyin());
  if (const rt::Ref<NroundsData> ladder = std::exchange(ladder_, nullptr)) {
    record->add_field("enter_type/td8", ladder->freeEntry() ? "free" : "normal");
    if (const auto* counting = dynamic_cast<StarsNroundsData*>(ladder.get())) {
      record->add_uint64("stars", counting->stars());
    }
  }
  record->send();
}

void StatsController_NRounds::onResult(GameSNGResultEvent& event) {
  const auto* result = event.data.as<NRoundsResultData>();
  if (!result) return;
  core().stats()->factory().nRounds((result->win() ? "win" : "lose") + std::to_string(result->roundNumber()))->send();
}

}  // namespace poker
