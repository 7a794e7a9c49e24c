#pragma once

#include "poker/core/service/CoreServiceComponent.h"

namespace poker {

// The statistics of scratch cards.
class ScratchersStatController : public CoreServiceComponent {
  RT_CLASS(ScratchersStatController, CoreServiceComponent)
};

}  // namespace poker
