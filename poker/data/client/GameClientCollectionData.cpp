#include "poker/data/client/GameClientCollectionData.h"

#include <algorithm>
#include <stdexcept>

#include "poker/data/UniverseData.h"
#include "poker/data/UniverseFactory.h"
#include "poker/data/common/IDExtractor.h"
#include "poker/data/table/TableData.h"
#include "poker/data/table/TablePrototypeData.h"
#include "poker/events/GameClientDataEvent.h"

namespace poker {
namespace {

using Clients = GameClientCollectionData::Clients;

bool isIn(const GameClientData& client, std::string_view state) {
  return state.empty() || client.state() == state || (state == ClientStateType::PLAYER && client.isPlayer());
}

rt::Ref<GameClientData> firstIn(const Clients& clients, std::string_view state) {
  auto found = std::find_if(clients.begin(), clients.end(), [&](const auto& one) { return isIn(*one, state); });
  return found == clients.end() ? nullptr : *found;
}

Clients allIn(const Clients& clients, std::string_view state) {
  Clients found;
  std::copy_if(clients.begin(), clients.end(), std::back_inserter(found),
               [&](const auto& one) { return isIn(*one, state); });
  return found;
}

const Clients& at(const std::map<std::string, Clients, std::less<>>& lists, std::string_view key) {
  static const Clients nobody;
  auto found = lists.find(key);
  return found == lists.end() ? nobody : found->second;
}

}  // namespace

void GameClientCollectionData::assemble() {
  TableAssetDataContainer::assemble();
  listen(GameClientDataEvent::STATE_CHANGE, this, &GameClientCollectionData::countPlayers);
}

// ---- Lookup

rt::Ref<GameClientData> GameClientCollectionData::getByID(std::string_view id, std::string_view state) const {
  auto found = byID_.find(id);
  return found != byID_.end() && isIn(*found->second, state) ? found->second : nullptr;
}

rt::Ref<GameClientData> GameClientCollectionData::getClientByPlace(int32_t place, std::string_view state) const {
  for (const auto& client : clients_) {
    if (client->place == place && isIn(*client, state)) return client;
  }
  return nullptr;
}

rt::Ref<GameClientData> GameClientCollectionData::getClientByUser(std::string_view userID,
                                                                  std::string_view state) const {
  return firstIn(at(byUser_, userID), state);
}

Clients GameClientCollectionData::getClientsByUser(std::string_view userID, std::string_view state) const {
  return allIn(at(byUser_, userID), state);
}

Clients GameClientCollectionData::getClientsByState(std::string_view state) const {
  Clients found = allIn(clients_, state);
  std::stable_sort(found.begin(), found.end(), [](const auto& a, const auto& b) { return a->place < b->place; });
  return found;
}

Clients GameClientCollectionData::getSitting(Bots bots) const {
  Clients found = allIn(clients_, ClientStateType::PLAYER);
  std::erase_if(found, [&](const auto& one) { return one->isReserved() || (bots == Bots::LeftOut && one->npc()); });
  return found;
}

std::string GameClientCollectionData::getClientState(std::string_view id) const {
  rt::Ref<GameClientData> client = getByID(id);
  return client ? client->state() : std::string();
}

int32_t GameClientCollectionData::getFirstFreePlace() const {
  const TableData* of = universe() ? table() : nullptr;
  const auto group = of ? of->proto() : nullptr;
  for (int32_t place = 1; group && place <= group->maxPlayers(); ++place) {
    if (!getClientByPlace(place)) return place;
  }
  return 0;
}

// ---- Changes

void GameClientCollectionData::bulkSetState(const std::string& state, const std::vector<std::string>& ids) {
  for (const std::string& id : ids) {
    if (rt::Ref<GameClientData> client = getByID(id)) client->setState(state);
  }
}

void GameClientCollectionData::markInGame(const Clients& clients) {
  for (const auto& client : clients) client->setState(ClientStateType::PLAYER_IN_GAME);
}

void GameClientCollectionData::markInGame() {
  for (const auto& client : getPlayers()) client->setState(ClientStateType::PLAYER);
}

void GameClientCollectionData::deserialize(const In& in) {
  TableAssetDataContainer::deserialize(in);
  in.each([this](const In& entry) {
    if (rt::Ref<GameClientData> known = getByID(IDExtractor::get(entry.value()))) {
      known->readExternal(entry);
    } else {
      addChild(UniverseData::factory().createGameClient(entry));
    }
  });
}

void GameClientCollectionData::serialize(const Out& out) const {
  TableAssetDataContainer::serialize(out);
  for (const auto& client : clients_) {
    rt::Value record = rt::map();
    client->writeExternal(record);
    out.add(record);
  }
}

void GameClientCollectionData::addChild_before(DataValueObject& child) {
  auto& client = static_cast<GameClientData&>(child);
  if (hasClient(client.id())) {
    throw std::invalid_argument("A ClientData with id = " + client.id() + " already exists.");
  }
  const ZeltoClient* proxy = client.proxy();
  const bool hasUser = proxy && proxy->user && !proxy->user->id().empty();
  if (!hasUser) throw std::invalid_argument("A client at a table needs a user");
  TableAssetDataContainer::addChild_before(child);
  if (child.parent() != this || hasClient(client.id())) return;  // a handler has moved it
  clients_.emplace_back(&client);
  byID_[client.id()] = &client;
  byUser_[client.proxy()->user->id()].emplace_back(&client);
  countPlayers();
}

void GameClientCollectionData::removeChild_before(DataValueObject& child) {
  TableAssetDataContainer::removeChild_before(child);
  auto& client = static_cast<GameClientData&>(child);
  std::erase(clients_, &client);
  std::erase_if(byID_, [&](const auto& filed) { return filed.second == &client; });
  for (auto& [user, clients] : byUser_) std::erase(clients, &client);
  std::erase_if(byUser_, [](const auto& filed) { return filed.second.empty(); });
  countPlayers();
}

void GameClientCollectionData::countPlayers() {
  TableData* of = universe() ? table() : nullptr;
  if (of) of->setPlayersCount(static_cast<int32_t>(allIn(clients_, ClientStateType::PLAYER).size()));
}

}  // namespace poker
