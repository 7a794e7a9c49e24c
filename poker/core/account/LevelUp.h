#pragma once

#include "poker/core/service/CoreServiceComponent.h"

namespace poker {

// Announces to the player that he has reached a new level.
class LevelUp : public CoreServiceComponent {
  RT_CLASS(LevelUp, CoreServiceComponent)
 protected:
  void initializeLately_() override;

 private:
  void onLevel();
};

}  // namespace poker
