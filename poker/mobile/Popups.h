#pragma once

#include <string>

#include "poker/data/user/PokerUser.h"

// What the popups of the game show, for `PopupRouter::show`.
namespace poker {

// A player's profile, with one of its tabs: "profile", "achievements", "collections" or "gifts".
struct ShowProfile {
  rt::Ref<PokerUser> user;
  std::string tab = "profile";
  rt::Value data;
};

}  // namespace poker
