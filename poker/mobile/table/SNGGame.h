#pragma once

#include "poker/core/table/CoreServiceGameComponent.h"

namespace poker {

// At a ladder's table, asks the player to wait until enough others are there.
class SNGGame : public CoreServiceGameComponent {
  RT_CLASS(SNGGame, CoreServiceGameComponent)
 protected:
  void initializeLately_() override;
  void destroy_() override;

 private:
  void showWait();

  bool isWaiting_ = false;
};

}  // namespace poker
