#pragma once

#include "poker/data/user/PokerUser.h"
#include "poker/mobile/profile/ProfileTab.h"

namespace poker {

// A player's achievements: the special ones in rows of three, then a row for each kind.
class AchievementsPanel : public ProfileTab {
  RT_CLASS(AchievementsPanel, ProfileTab)
 public:
  AchievementsPanel();
  void setUser(const PokerUser& user);

 private:
  void assemble() override;
};

}  // namespace poker
