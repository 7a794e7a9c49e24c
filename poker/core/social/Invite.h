#pragma once

#include <string>
#include <vector>

#include "poker/core/service/CoreServiceComponent.h"

namespace poker {

// Invites friends into the game.
class Invite : public CoreServiceComponent {
  RT_CLASS(Invite, CoreServiceComponent)
 public:
  void addSuccessfullInvitedUIDs(const std::vector<std::string>& /*ids*/) {}
  void setWasInviteToday(bool /*isSo*/) {}
};

}  // namespace poker
