#pragma once

#include "device/application/InvocationData.h"

namespace device {

// Whether the player has the application in front, and how it was called up last. Changes are announced on the
// application's dispatcher and on the device bus, where it also answers those who ask.
struct AirApplicationState {
  AirApplicationState() = delete;

  static bool inBackground();
  static rt::Ref<InvocationData> lastInvocation();  // null until there was one

  static void init();
  static void destroy();
};

}  // namespace device
