#pragma once

#include "poker/core/table/CoreServiceGameComponent.h"

namespace poker {

// Holds notices back during a hand.
class NotificationLocker : public CoreServiceGameComponent {
  RT_CLASS(NotificationLocker, CoreServiceGameComponent)
};

}  // namespace poker
