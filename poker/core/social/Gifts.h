#pragma once

#include "poker/core/service/CoreServiceComponent.h"

namespace poker {

// Gifts.
class Gifts : public CoreServiceComponent {
  RT_CLASS(Gifts, CoreServiceComponent)
};

}  // namespace poker
