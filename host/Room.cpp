#include "host/Room.h"

#include <algorithm>
#include <charconv>

#include "host/Tuning.h"
#include "host/World.h"

namespace host {

Room::Room(World& owner, const RoomGroup& kind, PokerGame variant)
    : world(owner), group(kind), game(variant), id(kind.id + (variant == PokerGame::Holdem ? "h" : "o")) {}

Table* Room::table(std::string_view tableId) {
  auto found = tables_.find(tableId);
  if (found != tables_.end()) return found->second.get();
  size_t dash = std::min(tableId.rfind('-'), tableId.size());
  auto kind = std::ranges::find(group.tables, tableId.substr(0, dash), &TableGroup::id);
  std::string_view rest = tableId.substr(std::min(dash + 1, tableId.size()));
  int number = -1;
  auto [end, error] = std::from_chars(rest.data(), rest.data() + rest.size(), number);
  if (kind == group.tables.end() || error != std::errc() || end != rest.data() + rest.size()) return nullptr;
  if (number < 0 || number >= kind->tables) return nullptr;
  auto table = std::make_unique<Table>(*this, *kind, number);
  Table& made = *tables_.emplace(table->id, std::move(table)).first->second;
  if (number < LIVELY_TABLES) made.invite();
  return &made;
}

int Room::players() const {
  int players = 0;
  for (const TableGroup& kind : group.tables) players += LIVELY_TABLES * Table::companyOf(kind);
  for (auto& [name, one] : tables_) {
    players += one->game().players();
    if (one->number < LIVELY_TABLES) players -= Table::companyOf(one->group);
  }
  return players;
}

void Room::look() {
  for (auto& [name, one] : tables_) one->look();
}

void Room::close() {
  for (auto& [name, one] : tables_) one->close();
  tables_.clear();
}

// ---- Guests

void Room::enter(Session& session) {
  if (session.room == this) return;
  if (session.room) session.room->leave(session);
  session.room = this;
  guests_.add(session);
  world.presence.follow(*session.player);
}

void Room::greet(Session& session) const {
  const bool isWeekly = group.type == RoomType::Weekly;
  auto message = isWeekly ? world.weekly.state(*session.player) : rt::map();
  message->set("name", "room_entered");
  message->set("room", rt::map({{"id", id}, {"players_cnt", players()}}));
  message->set("crupie_list", world.croupiers.record(*this));
  if (isWeekly) message->set("weekly_cfg", rt::map({{"min_buyin_coef", tuning::WEEKLY_LEAST_BLINDS}}));
  session.send(message);
}

void Room::leave(Session& session) {
  if (session.table && &session.table->room == this) session.table->leave(session);
  unwatch(session);
  guests_.remove(session);
  session.room = nullptr;
  world.presence.follow(*session.player);
}

void Room::watch(Session& session) {
  auto list = rt::list();
  const bool areListed = group.type != RoomType::Weekly;  // there the host chooses
  if (areListed) lobby_.add(session);
  for (const TableGroup& kind : group.tables) {
    if (!areListed) break;
    for (int i = 0; i < kind.tables; ++i) {
      Table& one = *table(kind.id + "-" + std::to_string(i));
      one.look();
      if (one.game().players() == 0) continue;
      auto record = rt::map({{"id", one.id}, {"players", one.game().players()}});
      if (one.game().isHandRunning()) record->set("in_game", 1);
      list->items.emplace_back(record);
    }
  }
  session.send(rt::map({{"name", "room_lobby_entered"}, {"room", rt::map({{"id", id}, {"tables", list}})}}));
}

void Room::unwatch(Session& session) {
  if (lobby_.remove(session) && !isWatched()) look();
}

}  // namespace host
