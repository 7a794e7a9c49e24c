#pragma once

#include "core/social/base/User.h"
#include "core/xclient/Client.h"

namespace social {

// The player's own presence on a game server, as the server returns it at the authorisation.
class SocialClient : public core::Client {
  RT_CLASS(SocialClient, core::Client)
 public:
  using Client::Client;

  void setData(const rt::Value& data) override;

  std::string environment;  // an `EnvType`
  rt::Ref<User> user;       // of the game's own class; null where the server names none

  bool isStandalone() const;
  bool isMobile() const { return isStandalone(); }
  bool isCanvas() const;
};

}  // namespace social
