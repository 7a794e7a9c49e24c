#pragma once

#include "host/Player.h"

namespace host {

// What a simple opponent has been through before somebody meets him: hands, wins and tournaments. It is always the same
// for the same name.
void givePast(Player& bot);
int64_t savingsOf(const Player& bot);  // chips that it has left him

}  // namespace host
