#pragma once

#include "poker/core/service/CoreServiceComponent.h"

namespace poker {

// Asks for free chips.
class AskChips_ : public CoreServiceComponent {
  RT_CLASS(AskChips_, CoreServiceComponent)
};

}  // namespace poker
