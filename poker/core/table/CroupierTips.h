#pragma once

#include "poker/core/table/CoreServiceGameComponent.h"

namespace poker {

// Tips for the croupier.
class CroupierTips : public CoreServiceGameComponent {
  RT_CLASS(CroupierTips, CoreServiceGameComponent)
};

}  // namespace poker
