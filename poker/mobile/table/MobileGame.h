#pragma once

#include "poker/core/table/Game.h"

namespace poker {

class MobileGameModel;

// The player's table, with its screen.
class MobileGame : public Game {
  RT_CLASS(MobileGame, Game)
 public:
  MobileGameModel& mobileModel() const;
  bool closeGame() override;  // behind a fade, where the player sees the table

 protected:
  void registerParts() override;

 private:
  bool isLeaving_ = false;  // the screen turns black
};

}  // namespace poker
