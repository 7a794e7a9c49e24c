#include "poker/data/table/PotCollectionData.h"

#include <algorithm>

#include "core/utils/Console.h"

namespace poker {

rt::Ref<PotData> PotCollectionData::getById(int32_t id) const {
  auto found = std::find_if(pots_.begin(), pots_.end(), [&](const auto& pot) { return pot->id() == id; });
  return found == pots_.end() ? nullptr : *found;
}

double PotCollectionData::getValueById(int32_t id) const {
  rt::Ref<PotData> pot = getById(id);
  return pot ? pot->value() : 0;
}

void PotCollectionData::setValueById(int32_t id, double value) { readPot(rt::map({{"id", id}, {"cash", value}})); }

double PotCollectionData::getBank() const {
  double bank = 0;
  for (const auto& pot : pots_) bank += pot->value();
  return bank;
}

void PotCollectionData::readPot(const In& in) {
  if (!in.has("id") || !in.has("cash")) return;
  rt::Ref<PotData> pot = getById(in.get("id", 0));
  bool isNew = !pot;
  if (isNew) pot = rt::make<PotData>();
  pot->readExternal(in);
  if (isNew) addChild(pot);
}

void PotCollectionData::deserialize(const In& in) {
  UserAssetDataContainer::deserialize(in);
  if (in.has("pot_info")) {
    in["pot_info"].each([this](const In& pot) { readPot(pot); });
  } else {
    readPot(in);
  }
}

void PotCollectionData::serialize(const Out& out) const {
  UserAssetDataContainer::serialize(out);
  auto list = rt::list();
  for (const auto& pot : pots_) {
    rt::Value record = rt::map();
    pot->writeExternal(record);
    list->items.push_back(record);
  }
  out("pot_info", list);
}

void PotCollectionData::addChild_before(DataValueObject& child) {
  UserAssetDataContainer::addChild_before(child);
  auto& pot = static_cast<PotData&>(child);
  if (rt::Ref<PotData> known = getById(pot.id())) {
    core::log("added pot.id=", pot.id());
    core::Console::catchError("PotCollectionData already has pot with the same id");
    rt::Value record = rt::map();
    pot.writeExternal(record);
    known->readExternal(record);
  } else {
    pots_.emplace_back(&pot);
  }
}

void PotCollectionData::removeChild_before(DataValueObject& child) {
  std::erase_if(pots_, [&](const auto& pot) { return pot.get() == &child; });
  UserAssetDataContainer::removeChild_before(child);
}

}  // namespace poker
