#pragma once

#include "poker/core/service/CoreServiceComponent.h"

namespace poker {

// Buys chips, coins and respects.
class Buy_ : public CoreServiceComponent {
  RT_CLASS(Buy_, CoreServiceComponent)
};

}  // namespace poker
