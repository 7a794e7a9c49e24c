#pragma once

#include <functional>

#include "poker/data/user/PokerUser.h"

namespace poker {

struct ShowBuddies {  // asks whether somebody shall become a buddy
  rt::Ref<PokerUser> user;
  bool isEnd = false;  // or whether he shall be one no longer
};

struct GiveRespect {  // to somebody at the table, or to everybody there
  rt::Ref<PokerUser> user;
  int32_t count = 1;
  bool isAnnounced = true;  // he is told when somebody has got them
  bool mayGoOn = false;     // further taps may follow at once
};

struct ShowInvite {};  // friends into the game

struct ShowTableInvite {  // friends to a seat at this table
  std::function<void(const rt::Ref<PokerUser>&)> invite;
};

}  // namespace poker
