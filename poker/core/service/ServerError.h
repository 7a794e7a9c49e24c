#pragma once

#include "poker/core/service/CoreServiceComponent.h"

namespace poker {

// Tells everybody of the servers' errors.
class ServerError : public CoreServiceComponent {
  RT_CLASS(ServerError, CoreServiceComponent)
};

}  // namespace poker
