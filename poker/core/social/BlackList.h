#pragma once

#include "poker/core/service/CoreServiceComponent.h"

namespace poker {

// Whom the player ignores.
class BlackList : public CoreServiceComponent {
  RT_CLASS(BlackList, CoreServiceComponent)
};

}  // namespace poker
