#include "host/Host.h"

#include "host/Services.h"

namespace host {

Host::Host(const Options& options)
    : players(options.file),
      world(players, options.seed),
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
  game.onAuthorize = [this](Session& session) {
    Admission admission = game.admit(session);
    if (session.player && world.canRecover(session)) admission.answer.map()->set("recovered", 1);
    return admission;
  };
  game.onSession.push_back([this](Session& session) {
    if (session.player) world.enter(session);
  });
  game.onEnd.push_back([this](Session& session) { world.leave(session); });

  serveLogin(*this);
  serveAccounts(*this);
  serveLobby(*this);
  serveTables(*this);
  serveChats(*this);
  serveSocial(*this);
  servePictures(*this);
  servePlayMoney(*this);
}

GameHost& Host::addServer(const std::string& kind, int port) {
  return more.emplace_back(game, "b" + std::to_string(more.size() + 2), kind, port);
}

rt::Ref<Session> Host::visit(Player& player, Session::Hear onMessage, const rt::Value& extra) {
  auto session = rt::make<Session>("v" + std::to_string(++visitors_), rt::Ref(&player), extra);
  session->onMessage = std::move(onMessage);
  world.enter(*session);
  return session;
}

}  // namespace host
