#include "host/Host.h"

#include "host/Services.h"

namespace host {

Host::Host(const Options& options)
    : players(options.file),
      world(players, options.seed, options.isAtHome),
      web(options.webPort, &players),
      game(options.gamePort, &players) {
  web.on("/mcore/server/backend/", [this](const WebRequest& request) {
    std::string kind = request.path.substr(request.path.rfind('/') + 1);
    if (kind == game.kind) return json(game.backend());
    for (const GameHost& server : more) {
      if (kind == server.kind) return json(server.backend());
    }
    return WebReply{.status = 404};
  });
  openWorld(game);

  serveLogin(*this);
  serveAccounts(*this);
  serveLobby(*this);
  serveTables(*this);
  serveChats(*this);
  servePrivateChats(*this);
  serveFaces(*this);
  serveRespects(*this);
  serveBuddies(*this);
  serveDailyBonus(*this);
  serveTops(*this);
  serveWeekly(*this);
  serveCroupiers(*this);
  serveSocial(*this);
  serveOffers(*this);
  servePromotions(*this);
  serveScratchCards(*this);
  serveGifts(*this);
  serveAchievements(*this);
  serveCollections(*this);
  servePictures(*this);
  serveEmptyFiles(*this);
  serveShop(*this);
  serveFreeChips(*this);
  if (options.isForDevelopers) serveDevelopers(*this);
  world.open();
}

void Host::openWorld(GameHost& server) {
  server.onAuthorize = [this, &server](Session& session) {
    Admission admission = server.admit(session);
    if (session.player && world.canRecover(session)) admission.answer.map()->set("recovered", 1);
    return admission;
  };
  server.onSession.push_back([this](Session& session) {
    if (session.player) world.enter(session);
  });
  server.onMessage.push_back(
      [this](Session& session, const rt::Value& message) { world.results.hear(session, message); });
  server.isAwaited = [](const Session& session) { return session.table && session.table->isAwaiting(session); };
  server.onEnd.push_back([this](Session& session) { world.leave(session); });
}

GameHost& Host::addServer(const std::string& kind, int port) {
  GameHost& server = more.emplace_back(game, "b" + std::to_string(more.size() + 2), kind, port);
  if (kind == game.kind) openWorld(server);  // a connection to another kind must not replace the player's first one
  return server;
}

const GameHost& Host::serverOf(const Room& room) const {
  for (const GameHost& server : more) {
    if (server.id == room.server) return server;
  }
  return game;
}

rt::Ref<Session> Host::visit(Player& player, Session::Hear onMessage, const rt::Value& extra) {
  auto session = rt::make<Session>("v" + std::to_string(++visitors_), rt::Ref(&player), extra);
  session->onMessage = std::move(onMessage);
  world.enter(*session);
  return session;
}

}  // namespace host
