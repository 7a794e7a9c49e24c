#pragma once

#include "host/Players.h"

// How a tournament has ended for somebody whose client may be away. It hears of that at once and, unless it has shown
// the last hand or left the table since, once more when it comes back.
namespace host {

void keepResult(Player& player, const rt::Value& result);  // to be saved with what it pays
void repeatResult(Players& players, Player& player);
void forgetResult(Players& players, Player& player);

}  // namespace host
