#include "poker/data/stock/StockAnnounceData.h"

#include <cmath>

#include "core/application/ApplicationInitializer.h"
#include "poker/events/StockUnitEvent.h"

namespace poker {

void StockAnnounceData::deserialize(const In& in) {
  UniverseAssetDataContainer::deserialize(in);
  if (!in["stages"].value().list()) return;
  removeChildren();
  stages_ = rt::make<GradedData>(in["stages"].value(), &StockAnnounceStageData::classOf());
  for (double grade : stages_->getAllGrades()) {
    if (auto* stage = stages_->getDataByGrade(grade).as<StockAnnounceStageData>()) addChild(rt::Ref(stage));
  }
}

core::TickTimer& StockAnnounceData::tick() {
  static const rt::Ref<core::TickTimer> timer = rt::make<core::TickTimer>(1000);
  return *timer;
}

void StockAnnounceData::activate() {
  tick().listen(core::TickTimer::TICK, this, &StockAnnounceData::check);
  if (core::ApplicationInitializer::DEV()) announce();
}

void StockAnnounceData::deactivate() { tick().unlisten(core::TickTimer::TICK, this, &StockAnnounceData::check); }

int64_t StockAnnounceData::elapsed() const { return core::ApplicationInitializer::srvnow().epoch() - start_; }

StockAnnounceStageData* StockAnnounceData::stage() const {
  return stages_ ? stages_->resolveData(static_cast<double>(elapsed())).as<StockAnnounceStageData>() : nullptr;
}

void StockAnnounceData::check() {
  const StockAnnounceStageData* current = stage();
  if (!current || !(current->interval() > 0)) return;
  const auto now = static_cast<double>(elapsed());
  if (std::fmod(now - stages_->resolveGrade(now), current->interval()) == 0) announce();
}

void StockAnnounceData::announce() {
  const rt::Ref<StockAnnounceStageData> current(stage());
  if (!current) return;
  current->applyConfig();
  if (!willTrigger(StockUnitEvent::ANNOUNCE)) return;
  auto event = rt::make<StockUnitEvent>(StockUnitEvent::ANNOUNCE);
  event->data = current;
  dispatchEvent(*event);
}

}  // namespace poker
