#pragma once

#include "poker/core/table/CoreServiceGameComponent.h"

namespace poker {

// Shows the effects.
class EffectsController : public CoreServiceGameComponent {
  RT_CLASS(EffectsController, CoreServiceGameComponent)
};

}  // namespace poker
