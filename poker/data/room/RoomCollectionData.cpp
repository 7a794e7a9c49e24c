#include "poker/data/room/RoomCollectionData.h"

#include <set>
#include <stdexcept>

#include "core/utils/Console.h"
#include "poker/data/UniverseData.h"
#include "poker/data/UniverseFactory.h"
#include "poker/data/common/IDExtractor.h"
#include "poker/data/location/IWhereabouts.h"
#include "poker/data/money/isAmount.h"
#include "poker/data/room/RoomPrototypeCollectionData.h"
#include "poker/data/table/TablePrototypeCollectionData.h"
#include "poker/events/RoomDataEvent.h"

namespace poker {

void RoomCollectionData::setTotalPlayers(double count) {
  if (totalPlayers_ == count) return;
  totalPlayers_ = count;
  dispatch<RoomDataEvent>(RoomDataEvent::TOTAL_PLAYERS_COUNT_CHANGE);
}

RoomData* RoomCollectionData::current() const { return ask<IWhereabouts>().room(); }

rt::Ref<RoomData> RoomCollectionData::getRoomByID(std::string_view id) const {
  auto found = byID_.find(id);
  return found == byID_.end() ? nullptr : found->second;
}

// ---- By group

RoomCollectionData::Rooms RoomCollectionData::getRoomsByProtoID(std::string_view groupID, int32_t pokerType) const {
  Rooms found;
  for (const auto& room : rooms_) {
    if (room->protoID() == groupID && (pokerType == ANY || room->pokerType() == pokerType)) found.push_back(room);
  }
  std::stable_sort(found.begin(), found.end(), [](const auto& a, const auto& b) {
    return std::pair(a->pokerType(), a->index()) < std::pair(b->pokerType(), b->index());
  });
  return found;
}

bool RoomCollectionData::hasRoomsByProtoID(std::string_view groupID, int32_t pokerType) const {
  return std::any_of(rooms_.begin(), rooms_.end(),
                     [&](const auto& room) { return room->protoID() == groupID && room->pokerType() == pokerType; });
}

int32_t RoomCollectionData::getPlayersCountByProtoID(std::string_view groupID, int32_t pokerType) const {
  int32_t count = 0;
  for (const auto& room : getRoomsByProtoID(groupID, pokerType)) count += room->playersCount();
  return count;
}

// ---- By type

RoomCollectionData::Rooms RoomCollectionData::getRooms(int32_t pokerType, int32_t type,
                                                       const RoomsWanted& wanted) const {
  Rooms found;
  for (const auto& room : rooms_) {
    const RoomPrototypeData* group = room->proto();
    if (room->pokerType() == pokerType && group && group->type() == type && !group->isPrivate()) found.push_back(room);
  }
  std::stable_sort(found.begin(), found.end(), [](const auto& a, const auto& b) { return a->rang() < b->rang(); });

  bool hasAmount = isAmount(wanted.amount);
  std::set<int32_t> rangs;
  std::erase_if(found, [&](const auto& room) {
    if (wanted.maxRang != 0 && room->rang() > wanted.maxRang) return true;
    // A rang whose first room doesn't offer the amount is left out.
    if (wanted.isOnePerRang && !rangs.insert(room->rang()).second) return true;
    if (!hasAmount) return false;
    const auto& tables = *room->proto()->tables();
    return !(type == RoomPrototypeType::SITNGO ? tables.hasMinBuyin(wanted.amount)
                                               : tables.hasSmallBlind(wanted.amount));
  });
  return found;
}

bool RoomCollectionData::hasRoomsByProtoType(int32_t type, int32_t pokerType) const {
  return !getRooms(pokerType, type).empty();
}

rt::Ref<RoomData> RoomCollectionData::getWeakestRoom(int32_t pokerType, int32_t type, Choice choice) const {
  if (!universe()) return nullptr;
  Rooms rooms = getRooms(pokerType, type,
                         {.isOnePerRang = choice == Choice::First, .maxRang = universe()->roomPrototypes()->minRang()});
  if (rooms.empty()) return nullptr;
  return choice == Choice::First ? rooms.front() : core::ArrayUtils::getRandomElement(rooms);
}

// ---- Reading

void RoomCollectionData::deserialize(const In& in) {
  UniverseAssetDataContainer::deserialize(in);
  in.each([&](const In& entry) { readRoom(entry, in.noted("$protoID")); });
}

void RoomCollectionData::readRoom(const In& in, const rt::Value& noted) {
  if (auto known = getRoomByID(in.get("id", ""))) return known->readExternal(in);
  if (!universe()) return;
  std::string groupID = IDExtractor::get(noted.isNothing() ? in["group"].value() : noted);
  auto group = universe()->roomPrototypes()->getByID(groupID);
  if (!group) {
    core::Console::catchError(toString() + ".deserialize(); tryied to add room, but no prototyped in the universe! " +
                              "protoID=" + groupID + "; roomID=" + in.get("id", ""));
    return;
  }
  auto room = UniverseData::factory().createRoom(group->type(), in);
  room->setProtoID(groupID);
  addChild(room);
}

void RoomCollectionData::addChild_before(DataValueObject& child) {
  auto& room = static_cast<RoomData&>(child);
  if (hasRoom(room.id())) throw std::invalid_argument("A RoomData with id = " + room.id() + " already exists.");
  UniverseAssetDataContainer::addChild_before(child);
  rooms_.emplace_back(&room);
  byID_.emplace(room.id(), &room);
}

void RoomCollectionData::removeChild_before(DataValueObject& child) {
  UniverseAssetDataContainer::removeChild_before(child);
  auto* room = static_cast<RoomData*>(&child);
  std::erase(rooms_, room);
  std::erase_if(byID_, [&](const auto& entry) { return entry.second == room; });
}

}  // namespace poker
