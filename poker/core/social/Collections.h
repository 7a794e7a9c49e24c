#pragma once

#include "poker/core/service/CoreServiceComponent.h"

namespace poker {

// Collections.
class Collections : public CoreServiceComponent {
  RT_CLASS(Collections, CoreServiceComponent)
};

}  // namespace poker
