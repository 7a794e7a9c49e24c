#include "poker/data/table/TablePrototypeCollectionData.h"

#include <stdexcept>

#include "poker/data/UniverseData.h"
#include "poker/data/room/RoomPrototypeData.h"

namespace poker {

RoomPrototypeData* TablePrototypeCollectionData::room() const {
  return const_cast<RoomPrototypeData*>(above<RoomPrototypeData>(*this));
}

rt::Ref<TablePrototypeData> TablePrototypeCollectionData::getByID(std::string_view id) const {
  auto found = byID_.find(id);
  return found == byID_.end() ? nullptr : found->second;
}

TablePrototypeCollectionData::Groups TablePrototypeCollectionData::getByIdent(std::string_view ident) const {
  Groups found;
  for (const auto& group : groups_) {
    if (group->ident() == ident) found.push_back(group);
  }
  return found;
}

TablePrototypeCollectionData::Groups TablePrototypeCollectionData::getSorted(int32_t field,
                                                                             ISortable::Order order) const {
  Groups sorted = groups_;
  if (field > 0) {
    ISortable::sort(sorted, field, order,
                    {TableSortFieldType::BUYIN, TableSortFieldType::MAXPLAYERS, TableSortFieldType::NAME});
  }
  return sorted;
}

bool TablePrototypeCollectionData::hasSmallBlind(double blind) const {
  return !groups_.empty() && blind >= groups_.front()->smallBlind() && blind <= groups_.back()->smallBlind();
}

bool TablePrototypeCollectionData::hasMinBuyin(double buyin) const {
  return !groups_.empty() && buyin >= groups_.front()->minBuyin() && buyin <= groups_.back()->minBuyin();
}

// ---- Numbers and names

int32_t TablePrototypeCollectionData::getTableNumber(std::string_view groupID, int32_t index) const {
  auto number = numbers_.find({std::string(groupID), index});
  return number == numbers_.end() ? 1 : number->second;
}

std::string TablePrototypeCollectionData::getTableName(std::string_view groupID, int32_t index, Form form) const {
  rt::Ref<TablePrototypeData> group = getByID(groupID);
  std::string name = !group ? "undef_table" : form == Form::Short ? group->nameShort() : group->name();
  auto number = numbers_.find({std::string(groupID), index});
  return number == numbers_.end() ? name : name + " " + std::to_string(number->second);
}

void TablePrototypeCollectionData::numberTables() {
  numbers_.clear();
  std::map<std::string, int32_t> counted;  // tables by ident
  std::map<std::string, rt::Ref<TablePrototypeData>> met;
  for (const auto& group : groups_) {
    auto& former = met[group->ident()];
    if (former) former->sharesIdent = group->sharesIdent = true;
    former = group;
    if (group->tablesCount() < 2) continue;
    for (int32_t i = 0; i < group->tablesCount(); ++i) numbers_[{group->id(), i}] = ++counted[group->ident()];
  }
}

// ---- Reading

void TablePrototypeCollectionData::deserialize(const In& in) {
  UniverseAssetDataContainer::deserialize(in);
  size_t before = groups_.size();
  in.each([this](const In& entry) {
    if (auto known = getByID(entry.get("id", ""))) return known->readExternal(entry);
    const DataValueObject* owner = room();
    addChild(UniverseData::factory().createTablePrototype(owner ? *owner : *this, entry));
  });
  if (groups_.size() == before) return;
  groups_ = getSorted();
  numberTables();
}

void TablePrototypeCollectionData::addChild_before(DataValueObject& child) {
  auto& group = static_cast<TablePrototypeData&>(child);
  if (has(group.id())) throw std::invalid_argument("A TablePrototypeData with id = " + group.id() + " already exists.");
  UniverseAssetDataContainer::addChild_before(child);
  groups_.emplace_back(&group);
  byID_.emplace(group.id(), &group);
}

void TablePrototypeCollectionData::removeChild_before(DataValueObject& child) {
  UniverseAssetDataContainer::removeChild_before(child);
  auto* group = static_cast<TablePrototypeData*>(&child);
  std::erase(groups_, group);
  std::erase_if(byID_, [&](const auto& entry) { return entry.second == group; });
}

}  // namespace poker
