#pragma once

#include "poker/core/service/CoreServiceComponent.h"

namespace poker {

// The VIP status.
class Vip : public CoreServiceComponent {
  RT_CLASS(Vip, CoreServiceComponent)
};

}  // namespace poker
