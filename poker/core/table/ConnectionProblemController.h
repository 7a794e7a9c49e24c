#pragma once

#include "poker/core/table/CoreServiceGameComponent.h"

namespace poker {

// Notices a slow line.
class ConnectionProblemController : public CoreServiceGameComponent {
  RT_CLASS(ConnectionProblemController, CoreServiceGameComponent)
};

}  // namespace poker
