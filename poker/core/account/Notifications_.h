#pragma once

#include "poker/core/service/CoreServiceComponent.h"

namespace poker {

// The servers' notices.
class Notifications_ : public CoreServiceComponent {
  RT_CLASS(Notifications_, CoreServiceComponent)
};

}  // namespace poker
