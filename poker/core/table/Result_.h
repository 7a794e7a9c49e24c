#pragma once

#include "poker/core/service/CoreServiceComponent.h"

namespace poker {

// The result of a tournament.
class Result_ : public CoreServiceComponent {
  RT_CLASS(Result_, CoreServiceComponent)
};

}  // namespace poker
