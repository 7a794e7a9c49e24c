#include "host/Results.h"

#include "host/Table.h"

namespace host {

namespace {

constexpr const char* RESULTS = "tournament_results";

}  // namespace

void Results::keep(Player& player, const rt::Value& result) {
  if (player.isBot) return;
  rt::Map& notes = *player.notes;
  if (!notes[RESULTS].list()) notes.set(RESULTS, rt::list());
  notes[RESULTS].list()->items.push_back(result);
}

std::vector<rt::Value> Results::take(const Session& session) {
  Player& player = *session.player;
  rt::List* kept = (*player.notes)[RESULTS].list();
  if (!kept) return {};
  std::vector<rt::Value> taken;
  std::erase_if(kept->items, [&](const rt::Value& result) {
    const bool isTaken = !session.table || result["table"].toText() == session.table->id;
    if (isTaken) taken.push_back(result);
    return isTaken;
  });
  if (!taken.empty()) players_.save(player);
  return taken;
}

void Results::repeat(Session& session) {
  for (const rt::Value& result : take(session)) session.send(result);
}

void Results::tell(Session& session, const rt::Value& result) {
  if (!session.table && session.isConnected()) return repeat(session);
  session.send(result);
}

void Results::hear(Session& session, const rt::Value& message) {
  constexpr double ON_HIS_WAY = 2000;  // to the next table, perhaps, where he reads none of another one
  if (!session.player || (*session.player->notes)[RESULTS].size() == 0) return;
  const std::string name = rt::fromValue<std::string>(message["name"]);
  if (session.table) {
    if (name == "game_ended") take(session);
  } else if (name == "table_leave") {
    later_.after(ON_HIS_WAY, [this, weak = rt::Weak<Session>(&session)] {
      const rt::Ref<Session> present = weak.lock();
      if (present && present->room && !present->table && present->isConnected()) repeat(*present);
    });
  } else if (session.room) {
    repeat(session);
  }
}

}  // namespace host
