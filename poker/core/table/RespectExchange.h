#pragma once

#include "poker/core/table/CoreServiceGameComponent.h"

namespace poker {

// Respects that fly between the seats.
class RespectExchange : public CoreServiceGameComponent {
  RT_CLASS(RespectExchange, CoreServiceGameComponent)
};

}  // namespace poker
