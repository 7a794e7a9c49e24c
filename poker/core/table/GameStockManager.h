#pragma once

#include "poker/core/table/CoreServiceGameComponent.h"

namespace poker {

// The promotions that a hand touches.
class GameStockManager : public CoreServiceGameComponent {
  RT_CLASS(GameStockManager, CoreServiceGameComponent)
};

}  // namespace poker
