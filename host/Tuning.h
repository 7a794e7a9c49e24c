#pragma once

#include <array>

#include "host/Player.h"

// Prices, rewards and limits of everything that this host offers, so that the whole can be tuned in one place. Each
// feature has a section; what only describes a table stands in Catalogue.cpp.
namespace host::tuning {

// ---- Who begins

constexpr Balance START = {.coins = 10, .respects = 10, .chips = 20000};

// ---- Playing

constexpr double SIT_AND_GO_FEE = 0.1;  // on top of what goes into the prizes
constexpr int HAND_EXPERIENCE = 1;
constexpr int WIN_EXPERIENCE = 1;  // on top of the former

// ---- Respects: how many a player may give, by calendar days and hours

constexpr int RESPECTS_TO_ONE = 5;  // a day
constexpr int RESPECTS_AN_HOUR = 20;
constexpr int RESPECTS_A_DAY = 50;

// ---- Names

constexpr size_t SHORTEST_NAME = 4;  // characters
constexpr size_t LONGEST_NAME = 20;
constexpr int64_t NAME_INTERVAL = 86400;  // seconds between two changes

// ---- Buying

constexpr int CHIPS_PER_DOLLAR = 10000;
constexpr int COINS_PER_DOLLAR = 10;
struct Price {
  int dollars;
  double bonus;  // a part that comes on top
  int coins;     // with chips
};
constexpr Price PRICES[] = {{1, 0, 0}, {5, 0.1, 5}, {10, 0.2, 10}, {20, 0.3, 25}, {50, 0.5, 75}, {100, 0.7, 200}};
constexpr int MOST_BOUGHT = 5;  // dollars
constexpr int BEST_PRICE = 20;
constexpr int PRESENTS_SINCE = 5;  // whoever has paid that many dollars may give coins away

constexpr int CHIPS_PER_COIN = 1000;
constexpr int RESPECTS_PER_COIN = 1;

// ---- Free chips

constexpr int64_t ASKED_CHIPS = 2000;  // for whoever has less
constexpr int64_t ASKING_INTERVAL = 15 * 60;
constexpr int64_t VIDEO_CHIPS = 1500;
constexpr int64_t VIDEO_MOST_CHIPS = 20000;  // for whoever has no more
constexpr int VIDEOS_AN_HOUR = 3;
constexpr int VIDEOS_A_DAY = 10;

// ---- Offers at home

constexpr int TASK_HANDS = 20;
constexpr Balance TASK_REWARD = {.coins = 3, .chips = 5000};
constexpr int EVENING_PRICE = 5;  // dollars
constexpr Balance EVENING_PACK = {.coins = 20, .chips = 90000};

// ---- Scratch cards. Of what they cost, 78 % comes back; nearly every third one wins.

struct ScratchCardKind {
  Balance price;
  int64_t worth;  // of the price, in chips
  int64_t topPrize;
  double topChance;
};
constexpr std::array<ScratchCardKind, 3> SCRATCH_CARDS = {{
    {{.chips = 1000}, 1000, 500'000, 1 / 5000.0},
    {{.chips = 5000}, 5000, 5'000'000, 1 / 10000.0},
    {{.coins = 10}, 10000, 50'000'000, 1 / 50000.0},
}};
struct ScratchPrize {
  double times;  // the price
  double chance;
};
constexpr std::array<ScratchPrize, 6> SCRATCH_PRIZES = {
    {{0.5, 0.12}, {1, 0.1}, {2, 0.06}, {5, 0.03}, {25, 0.006}, {250, 0.0004}}};
// What cells show that decide nothing, and what a player nearly wins; by amount, the lowest first.
constexpr std::array<double, 7> SCRATCH_FILL = {0.22, 0.2, 0.18, 0.16, 0.12, 0.08, 0.04};
constexpr std::array<double, 7> SCRATCH_FAKE = {0.02, 0.08, 0.15, 0.25, 0.25, 0.15, 0.1};
constexpr int FIRST_SCRATCH_CARDS = 2;  // of bronze, for a new player

// ---- Friends

constexpr int MOST_FRIENDS = 300;
constexpr int HANDS_TO_FRIENDSHIP = 10;    // together, before an opponent agrees to be a friend
constexpr int64_t REFUSAL_HOLDS = 600;     // seconds until he can be asked again
constexpr int64_t LOBBY_PATIENCE = 120;    // seconds until a friend invites whoever stays in the lobby
constexpr int64_t INVITATION_PAUSE = 600;  // seconds between two of these

}  // namespace host::tuning
