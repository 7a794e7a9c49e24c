#pragma once

#include <functional>
#include <string>
#include <vector>

#include "poker/data/notification/NotificationData.h"
#include "poker/data/user/PokerUser.h"

namespace poker {

struct ShowBuddies {                      // asks whether the player wants this of somebody
  static constexpr int32_t TYPE_ADD = 1;  // as a buddy
  static constexpr int32_t TYPE_REMOVE = 2;
  static constexpr int32_t TYPE_GOTO = 3;
  static constexpr int32_t TYPE_GOTO_FROM_TABLE = 4;

  rt::Ref<PokerUser> user;
  int32_t type = TYPE_ADD;
  std::function<void()> confirm = nullptr;  // without one a buddy is asked for, and nothing else happens
  std::function<void()> cancel = nullptr;   // whenever he closes it otherwise
};

struct GiveRespect {  // to somebody at the table, or to everybody there
  rt::Ref<PokerUser> user;
  int32_t count = 1;
  bool isAnnounced = true;  // he is told when somebody has got them
  bool mayGoOn = false;     // further taps may follow at once
};

struct ShowInvite {};  // friends into the game

struct ShowTableInvite {  // friends to a seat at this table
  std::function<void(const std::vector<std::string>& userIDs)> invite;
};
struct ShowTableInviteNotify {  // a friend wants the player at his table
  rt::Ref<NotificationData> invitation;
};
struct ShowTableInviteFailure {  // the player couldn't follow him
  std::string error;             // a `ChaseErrorType`
  bool alternates = false;       // with a button that leads back
};

}  // namespace poker
