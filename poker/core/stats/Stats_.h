#pragma once

#include "poker/core/service/CoreServiceComponent.h"

namespace poker {

// The client's statistics.
class Stats_ : public CoreServiceComponent {
  RT_CLASS(Stats_, CoreServiceComponent)
};

}  // namespace poker
