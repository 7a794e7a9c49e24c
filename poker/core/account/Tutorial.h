#pragma once

#include "poker/core/service/CoreServiceComponent.h"

namespace poker {

// The rewards of the tutorial.
class Tutorial : public CoreServiceComponent {
  RT_CLASS(Tutorial, CoreServiceComponent)
};

}  // namespace poker
