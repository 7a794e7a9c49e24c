#pragma once

#include <string>

#include "poker/mobile/show/ownPlayer.h"

namespace poker {

// A player's profile, with one of its tabs: "profile", "achievements", "collections" or "gifts".
struct ShowProfile {
  rt::Ref<PokerUser> user = ownPlayer();
  std::string tab = "profile";
  rt::Value data;
};

struct ShowChooseGift {
  rt::Ref<PokerUser> user;  // without one, for the whole table
  bool closeAfterSend = false;
  bool alwaysNotify = false;
};

}  // namespace poker
