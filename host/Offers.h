#pragma once

#include "host/World.h"

namespace host {

// What this host offers by itself at home. A test asks for it.
void sendWelcome(World& world, Player& player);       // a message with the way to the bank
void offerTask(World& world, Player& player);         // so many hands within a day, for a reward
void checkTasks(World& world, Player& player);        // announces the rewards of those that are done
void offerEveningPack(World& world, Player& player);  // more for his money than the shop gives
bool hasEveningPack(const World& world, const Player& player);

}  // namespace host
