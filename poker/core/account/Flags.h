#pragma once

#include "poker/core/service/CoreServiceComponent.h"

namespace poker {

// The country flags.
class Flags : public CoreServiceComponent {
  RT_CLASS(Flags, CoreServiceComponent)
};

}  // namespace poker
