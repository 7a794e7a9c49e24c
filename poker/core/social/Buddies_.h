#pragma once

#include "poker/core/service/CoreServiceComponent.h"

namespace poker {

// Buddies.
class Buddies_ : public CoreServiceComponent {
  RT_CLASS(Buddies_, CoreServiceComponent)
};

}  // namespace poker
