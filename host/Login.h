#pragma once

#include "host/Host.h"

namespace host {

// Lets everybody in who proves a device or an account. The first login makes the player, and the next ones find him
// again.
void serveLogin(Host& host);

}  // namespace host
