#pragma once

#include <string>
#include <vector>

#include "runtime/Value.h"

namespace host {

// Somebody with an account on this host.
struct Player : rt::Object {
  std::string id;
  std::string credential;  // "AUTH" of his requests; the socket's authorisation, too
  std::string name;
  std::string login;  // the device or account that is his; see `serveLogin`

  rt::Ref<rt::Map> user() const { return rt::map({{"id", id}, {"name", name}}); }
};

class Players {
 public:
  // host.players.add("Ann") can sign in with the credential that it gets.
  Player& add(const std::string& name);

  // Null for a stranger.
  Player* withId(std::string_view id) const;
  Player* withCredential(std::string_view credential) const;
  Player* withLogin(std::string_view login) const;

 private:
  std::vector<rt::Ref<Player>> players_;
};

}  // namespace host
