#pragma once

#include "poker/core/service/CoreServiceComponent.h"

namespace poker {

// The running promotions.
class Stocks_ : public CoreServiceComponent {
  RT_CLASS(Stocks_, CoreServiceComponent)
};

}  // namespace poker
