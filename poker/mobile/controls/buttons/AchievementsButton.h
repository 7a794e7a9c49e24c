#pragma once

#include "ui/controls/Button.h"

namespace poker {

// Opens the achievements of the game service that the player has signed in with. Others have none.
class AchievementsButton : public ui::Button {
  RT_CLASS(AchievementsButton, Button)
 public:
  static bool isAvailable();

  enum class Place : bool { Lobby, Profile };
  explicit AchievementsButton(Place place = Place::Lobby) : place_(place) {}

 private:
  void assemble() override;
  void showAchievements();

  const Place place_;
};

}  // namespace poker
