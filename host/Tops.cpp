#include "host/Tops.h"

#include <algorithm>
#include <ctime>

#include "host/Host.h"
#include "host/Services.h"

namespace host {

namespace {

constexpr const char* WON = "won";

int64_t monthOf(int64_t date) {
  const std::time_t seconds = date;
  std::tm day{};
  gmtime_r(&seconds, &day);
  return (day.tm_year + 1900) * 100 + day.tm_mon + 1;
}

// Which week or month it is; 0 for the list that never ends.
int64_t periodOf(std::string_view type) {
  if (type == "week") return Calendar::thisWeek();
  return type == "month" ? monthOf(Calendar::now()) : 0;
}

// Kept as [period, chips], so that an old one counts for nothing.
int64_t wonIn(const Player& player, std::string_view type) {
  const rt::Value& kept = (*player.notes)[WON][type];
  return rt::fromValue<int64_t>(kept.at(0)) == periodOf(type) ? rt::fromValue<int64_t>(kept.at(1)) : 0;
}

rt::Value topList(Host& host, const Player& player, const WebRequest& request) {
  const std::string type = request.field("type");
  const bool isOfFriends = request.field("my") == "1";
  std::vector<Player*> players = isOfFriends ? host.world.friends.of(player) : host.players.all();
  if (isOfFriends) players.push_back(host.players.withId(player.id));
  struct Place {
    const Player* player;
    int64_t won;
  };
  std::vector<Place> places;
  for (const Player* one : players) {
    if (const int64_t won = wonIn(*one, type); won > 0 || isOfFriends) places.push_back({one, won});
  }
  std::ranges::stable_sort(places, std::greater(), &Place::won);
  constexpr size_t USUAL = 100;
  const auto asked = rt::fromValue<int64_t>(rt::Value(request.field("count")));
  places.resize(std::min(places.size(), asked > 0 ? static_cast<size_t>(asked) : USUAL));
  auto rows = rt::list();
  for (const Place& place : places) {
    rows->items.emplace_back(rt::map({{"user", place.player->user()}, {"chips", place.won}}));
  }
  return rt::map({{"top", rows}});
}

}  // namespace

void countWon(Player& player, int64_t chips) {
  if (chips <= 0) return;
  for (const char* type : {"week", "month", "all"}) {
    player.notesOf(WON).set(type, rt::list({periodOf(type), wonIn(player, type) + chips}));
  }
}

void serveTops(Host& host) {
  host.web.on("/top", [&host](Player& player, const WebRequest& request) { return topList(host, player, request); });
  // There are no such tournaments here.
  for (const char* path : {"/top/weekly", "/top/tourn/shootout"}) {
    host.web.on(path, [](Player&, const WebRequest&) { return rt::map({{"top", rt::list()}}); });
  }
}

}  // namespace host
