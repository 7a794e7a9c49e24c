#pragma once

#include "poker/core/table/CoreServiceGameComponent.h"

namespace poker {

// Gifts that fly between the seats.
class GiftExchange : public CoreServiceGameComponent {
  RT_CLASS(GiftExchange, CoreServiceGameComponent)
};

}  // namespace poker
