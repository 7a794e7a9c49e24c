#pragma once

#include "poker/core/service/CoreServiceComponent.h"

namespace poker {

// Content that must be bought.
class LockedContent : public CoreServiceComponent {
  RT_CLASS(LockedContent, CoreServiceComponent)
};

}  // namespace poker
