#pragma once

#include "poker/core/service/CoreServiceComponent.h"

namespace poker {

// Enters and leaves tables.
class Tables : public CoreServiceComponent {
  RT_CLASS(Tables, CoreServiceComponent)
};

}  // namespace poker
