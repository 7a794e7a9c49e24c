#pragma once

#include "host/Host.h"

namespace host {

// Announces today's bonus to the player, once. At home this happens when a client starts, except on the first day.
void giveDailyBonus(World& world, Player& player);

}  // namespace host
