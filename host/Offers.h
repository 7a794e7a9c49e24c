#pragma once

#include "host/World.h"

namespace host {

constexpr const char* QUEST = "quest_offer_pack";  // in the calendar

// What this host offers by itself at home. A test asks for it.
void sendWelcome(World& world, Player& player);       // a message with the way to a table
void offerTask(World& world, Player& player);         // so many hands within a day, for a reward
void offerHearts(World& world, Player& player);       // two tasks, of which he fulfils one
void continueQuest(World& world, Player& player);     // offers the step that he is at, while the quest runs
void checkTasks(World& world, Player& player);        // announces the rewards of those that are done
void offerEveningPack(World& world, Player& player);  // more for his money than the shop gives
int64_t eveningPackTill(const World& world, const Player& player);  // 0 where he has none

}  // namespace host
