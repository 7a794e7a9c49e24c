#pragma once

#include "poker/core/service/CoreServiceComponent.h"

namespace poker {

// Brings the client from the login to its first room.
class Initializer_ : public CoreServiceComponent {
  RT_CLASS(Initializer_, CoreServiceComponent)
 public:
  void applyInitNotifications() {}
};

}  // namespace poker
