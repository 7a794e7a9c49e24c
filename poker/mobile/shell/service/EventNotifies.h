#pragma once

#include "poker/core/service/CoreServiceComponent.h"

namespace poker {

// Notices of what other players do.
class EventNotifies : public CoreServiceComponent {
  RT_CLASS(EventNotifies, CoreServiceComponent)
};

}  // namespace poker
