#pragma once

#include "poker/core/service/CoreServiceComponent.h"

namespace poker {

// Looks for new offers.
class OffersChecker : public CoreServiceComponent {
  RT_CLASS(OffersChecker, CoreServiceComponent)
};

}  // namespace poker
