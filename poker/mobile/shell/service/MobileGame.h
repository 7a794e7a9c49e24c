#pragma once

#include "poker/core/table/Game.h"

namespace poker {

class GameLaunchEvent;

// The player's table. Until it has a screen, one that was found is left again, with a notice.
class MobileGame : public Game {
  RT_CLASS(MobileGame, Game)
 protected:
  void initialize_() override;

 private:
  void refuse(GameLaunchEvent& event);
  void leave();
};

}  // namespace poker
