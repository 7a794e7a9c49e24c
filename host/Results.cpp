#include "host/Results.h"

#include "host/Session.h"

namespace host {

namespace {

constexpr const char* RESULT = "tournament_result";

}  // namespace

void keepResult(Player& player, const rt::Value& result) {
  if (!player.isBot) player.notes->set(RESULT, result);
}

void repeatResult(Players& players, Player& player) {
  const rt::Value result = (*player.notes)[RESULT];
  if (!result.map() || !player.session) return;
  player.session->send(result);
  forgetResult(players, player);
}

void forgetResult(Players& players, Player& player) {
  if (!player.notes->has(RESULT)) return;
  player.notes->erase(RESULT);
  players.save(player);
}

}  // namespace host
