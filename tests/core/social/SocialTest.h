#pragma once

#include "core/social/Social.h"
#include "tests/core/CoreTest.h"
#include "tests/core/Ears.h"

// A player who has signed in as a guest. The host knows him.
class SocialTest : public CoreTest {
 protected:
  SocialTest() { host.record(); }

  // Until the social layer is ready.
  void signIn(std::initializer_list<std::pair<std::string_view, rt::Value>> more = {}) {
    auto info = startupInfo({{"social.AUTH", player.credential}, {"social.user.id", player.id}});
    for (auto& [key, value] : more) info->set(key, value);
    init(info);
    bool isReady = false;
    social::SNS::init([&] { isReady = true; });
    EXPECT_TRUE(loop.until([&] { return isReady; }));
  }

  host::Player& player = host.players.add("Ann");
};
