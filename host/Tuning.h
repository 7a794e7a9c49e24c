#pragma once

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

// ---- Buying: a dollar buys that many

constexpr int CHIPS_PER_DOLLAR = 10000;
constexpr int COINS_PER_DOLLAR = 10;

// ---- Offers at home

constexpr int TASK_HANDS = 20;
constexpr Balance TASK_REWARD = {.coins = 3, .chips = 5000};
constexpr int EVENING_PRICE = 5;  // dollars
constexpr Balance EVENING_PACK = {.coins = 20, .chips = 90000};

}  // namespace host::tuning
