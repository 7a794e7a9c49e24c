#pragma once

#include "poker/core/service/CoreServiceComponent.h"

namespace poker {

// Counts the daily bonus.
class Daily : public CoreServiceComponent {
  RT_CLASS(Daily, CoreServiceComponent)
};

}  // namespace poker
