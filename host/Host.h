#pragma once

#include "host/GameHost.h"
#include "host/WebHost.h"

namespace host {

// Everything that the client talks to, on this machine only: a peer for tests, and for playing at home.
//
//   host::Host host;
//   host.web.files["/s/a.png"] = {picture};
//   host.game.onMessage = [](host::Session& session, const rt::Value& message) { session.send(message); };
struct Host {
  explicit Host(int webPort = 0, int gamePort = 0) : web(webPort), game(gamePort) { web.backend = game.backend(); }

  WebHost web;
  GameHost game;
};

}  // namespace host
