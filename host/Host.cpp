#include "host/Host.h"

#include "host/Login.h"
#include "host/PlayMoney.h"

namespace host {

Host::Host(int webPort, int gamePort) : web(webPort, &players), game(gamePort, &players) {
  web.on("/mcore/server/backend/", [this](const WebRequest& request) {
    std::string kind = request.path.substr(request.path.rfind('/') + 1);
    if (kind == game.kind) return json(game.backend());
    for (const GameHost& server : more) {
      if (kind == server.kind) return json(server.backend());
    }
    return WebReply{.status = 404};
  });
  serveLogin(*this);
  servePlayMoney(*this);
}

GameHost& Host::addServer(const std::string& kind, int port) {
  return more.emplace_back(game, "b" + std::to_string(more.size() + 2), kind, port);
}

}  // namespace host
