#pragma once

#include "poker/core/service/CoreServiceComponent.h"

namespace poker {

// Runs the scripts of the servers.
class Eval : public CoreServiceComponent {
  RT_CLASS(Eval, CoreServiceComponent)
};

}  // namespace poker
