#pragma once

#include "poker/core/table/CoreServiceGameComponent.h"

namespace poker {

// Whose turn it is, and the own player's moves.
class Mover : public CoreServiceGameComponent {
  RT_CLASS(Mover, CoreServiceGameComponent)
};

}  // namespace poker
