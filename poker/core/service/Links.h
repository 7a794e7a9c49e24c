#pragma once

#include "poker/core/service/CoreServiceComponent.h"

namespace poker {

// Links in texts.
class Links : public CoreServiceComponent {
  RT_CLASS(Links, CoreServiceComponent)
};

}  // namespace poker
