#pragma once

#include "host/Players.h"

// How a tournament has ended for somebody whose client may be away. It hears of that at once and, while it has said
// nothing since, with each room that it enters.
namespace host {

void keepResult(Player& player, const rt::Value& result);  // to be saved with what it pays
void repeatResult(const Player& player);
void forgetResult(Players& players, Player& player);

}  // namespace host
