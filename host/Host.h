#pragma once

#include <list>

#include "host/GameHost.h"
#include "host/WebHost.h"
#include "host/World.h"

namespace host {

// Everything that the client talks to, on this machine only: a peer for tests, and for playing at home.
//
//   host::Host host;
//   host::Player& ann = host.players.add("Ann");   // signs in with ann.credential
//   host.web.on("/vip/info", [](const host::WebRequest& request) { return host::json(...); });
//   host.game.on("room_enter", [](host::Session& session, const rt::Value& message) { session.send(...); });
//
// Whoever teaches the host something new writes a file of his own, with one function that registers its handlers:
//
//   void serveGifts(Host& host) {
//     host.web.on("/gift/list", ...);
//     host.game.on("user_gift_create", ...);
//     host.world.onStart.push_back(...);  // its keys of the start object
//   }
//
// It stands in Services.h, and a line in Host.cpp makes it part of every host.
struct Host {
  struct Options {
    int webPort = 0;  // any free one
    int gamePort = 0;
    std::string file = {};  // keeps the players; without it they are forgotten
    uint64_t seed = 1;
    bool isAtHome = false;         // see World::isAtHome
    bool isForDevelopers = false;  // obeys whoever plays there
  };
  Host() : Host(Options{}) {}
  explicit Host(const Options& options);

  Players players;
  World world;
  WebHost web;
  GameHost game;
  std::list<GameHost> more;  // game servers

  // A further one, of the kind "Game" or "ShootOut".
  GameHost& addServer(const std::string& kind, int port = 0);
  const GameHost& serverOf(const Room& room) const;

  // A client without a socket: `onMessage` hears what it is told, and what it says goes to `game.receive`.
  rt::Ref<Session> visit(Player& player, Session::Hear onMessage, const rt::Value& extra = {});

  // How many times as much a purchase brings while that promotion runs, and when it ends.
  struct Multiplier {
    double times = 1;
    int64_t till = 0;
  };
  std::function<Multiplier(const Player& player, std::string_view promotion)> multiplier;
  // Somebody has paid, and has what he paid for.
  std::vector<std::function<void(Player& player, int dollars)>> onPurchase;

  // From now on it keeps all that it is sent, for a test to look at.
  void record() { web.isRecording = game.isRecording = true; }

 private:
  void openWorld(GameHost& server);  // to its players

  int visitors_ = 0;
};

}  // namespace host
