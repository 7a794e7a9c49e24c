#pragma once

#include "poker/core/table/CoreServiceGameComponent.h"

namespace poker {

// Records hands.
class GameRecorder : public CoreServiceGameComponent {
  RT_CLASS(GameRecorder, CoreServiceGameComponent)
};

}  // namespace poker
