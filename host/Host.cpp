#include "host/Host.h"

namespace host {

Host::Host(int webPort, int gamePort) : web(webPort, &players), game(gamePort, &players) {
  web.backend = game.backend();
}

}  // namespace host
