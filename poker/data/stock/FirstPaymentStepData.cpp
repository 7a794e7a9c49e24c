#include "poker/data/stock/FirstPaymentStepData.h"

#include "poker/data/UniverseData.h"
#include "poker/data/user/PokerUser.h"

namespace poker {

// ---- Conditions

void FirstPaymentConditionData::deserialize(const In& in) {
  UniverseAssetDataContainer::deserialize(in);
  if (available_) return;
  drop();
  in("table_leave", needsTableLeave_);
  in("ask_chips_used", needsAskChips_);
  auto triples = rt::list();
  (in.has("req") ? in["req"] : in).each([&](const In& triple) {
    if (triple.value().list()) triples->items.push_back(triple.value());
  });
  requirements_->readExternal(triples);
  check();
  if (available_ || !universe()) return;
  for (const auto& requirement : requirements_->getAll()) {
    trackers_.push_back(requirement->track(rt::Ref<UserData>(universe()->god())));
    trackers_.back()->listen(rt::Event::CHANGE, this, &FirstPaymentConditionData::check);
  }
}

void FirstPaymentConditionData::setTableLeave(bool hasLeft) {
  hasLeftTable_ = hasLeft;
  check();
}

void FirstPaymentConditionData::setAskChipsUsed(bool hasAsked) {
  hasAskedChips_ = hasAsked;
  check();
}

void FirstPaymentConditionData::check() {
  const bool isDone = (!needsTableLeave_ || hasLeftTable_) && (!needsAskChips_ || hasAskedChips_);
  if (available_ || !isDone || !universe() || !requirements_->check(*universe()->god())) return;
  available_ = true;
  drop();
  dispatch(rt::Event::COMPLETE);
}

void FirstPaymentConditionData::drop() {
  trackers_.clear();
  requirements_->clear();
}

// ---- Steps

void FirstPaymentStepData::deserialize(const In& in) {
  UniverseAssetDataContainer::deserialize(in);
  if (available_) return;
  removeChildren();
  in("duration", duration_);
  in("start_time", startTime_);
  in["conditions"].each([this](const In& description) {
    auto condition = rt::make<FirstPaymentConditionData>();
    condition->listen(rt::Event::COMPLETE, this, &FirstPaymentStepData::update);
    addChild(condition);
    description.read(*condition);
    condition->setTableLeave(hasLeftTable_);
    condition->setAskChipsUsed(hasAskedChips_);
  });
}

void FirstPaymentStepData::setTableLeave(bool hasLeft) {
  hasLeftTable_ = hasLeft;
  for (const auto& condition : conditions()) condition->setTableLeave(hasLeft);
}

void FirstPaymentStepData::setAskChipsUsed(bool hasAsked) {
  hasAskedChips_ = hasAsked;
  for (const auto& condition : conditions()) condition->setAskChipsUsed(hasAsked);
}

void FirstPaymentStepData::update() {
  if (std::exchange(available_, true)) return;
  dispatch(rt::Event::CHANGE);
}

}  // namespace poker
