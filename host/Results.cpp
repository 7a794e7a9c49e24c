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

void Results::finish(Session& session) {
  if (session.room && !session.table && session.isConnected()) repeat(session);
}

void Results::hear(Session& session, const rt::Value& message) {
  if (!session.player || (*session.player->notes)[RESULTS].size() == 0) return;
  if (!session.table && session.room) return repeat(session);
  if (session.table && rt::fromValue<std::string>(message["name"]) == "game_ended") take(session);
}

}  // namespace host
