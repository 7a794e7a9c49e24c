#pragma once

#include "poker/core/service/CoreServiceComponent.h"

namespace poker {

// Notices when nobody plays.
class Activity : public CoreServiceComponent {
  RT_CLASS(Activity, CoreServiceComponent)
};

}  // namespace poker
