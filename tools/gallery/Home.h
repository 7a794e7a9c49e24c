#pragma once

#include "host/Host.h"
#include "poker/core/service/Service.h"
#include "poker/data/user/PokerUser.h"
#include "tools/gallery/Gallery.h"

namespace gallery {

// For screens that ask servers: a host in this program, and a player who has logged in there. He has no line to a game
// server, so nothing comes unasked.
class Home : public rt::Object {
 public:
  // After `openGamePage`. What he and others own is set by `furnish`, before he logs in.
  Home(Gallery& gallery, std::function<void(Home&)> furnish) : gallery_(gallery), furnish_(std::move(furnish)) {}
  ~Home() override;

  host::Host host;
  host::Player& player = host.players.add("Alex Morgan");
  rt::Ref<poker::Service> service;

  rt::Ref<poker::PokerUser> userOf(const host::Player& somebody) const;
  host::Player& opponent(const char* name) { return host.players.addBot(name); }
  void answer() const;  // what has been asked until now

 private:
  void assemble() override;

  Gallery& gallery_;
  const std::function<void(Home&)> furnish_;
  const rt::Ref<rt::Container> root_ = rt::make<rt::Container>();
};

}  // namespace gallery
