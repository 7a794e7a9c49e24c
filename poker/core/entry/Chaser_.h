#pragma once

#include "poker/core/service/CoreServiceComponent.h"

namespace poker {

// Brings the player from where he is to where he wants to be.
class Chaser_ : public CoreServiceComponent {
  RT_CLASS(Chaser_, CoreServiceComponent)
};

}  // namespace poker
