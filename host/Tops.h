#pragma once

#include <cstdint>

#include "host/Player.h"

namespace host {

// Counts what somebody has won for the leaderboards of this week and this month. The caller saves it.
void countWon(Player& player, int64_t chips);

}  // namespace host
