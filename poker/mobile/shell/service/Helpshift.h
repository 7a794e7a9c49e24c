#pragma once

#include "poker/core/service/CoreServiceComponent.h"

namespace poker {

// The support desk.
class Helpshift : public CoreServiceComponent {
  RT_CLASS(Helpshift, CoreServiceComponent)
};

}  // namespace poker
