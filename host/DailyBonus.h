#pragma once

#include "host/Host.h"

namespace host {

// Gives the player the bonus of today, unless he has it. At home whoever comes gets it by himself.
void giveDailyBonus(World& world, Player& player);

}  // namespace host
