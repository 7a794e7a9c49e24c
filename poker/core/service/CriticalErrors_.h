#pragma once

#include "poker/core/service/CoreServiceComponent.h"

namespace poker {

// Brings a lost connection back.
class CriticalErrors_ : public CoreServiceComponent {
  RT_CLASS(CriticalErrors_, CoreServiceComponent)
};

}  // namespace poker
