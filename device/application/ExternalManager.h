#pragma once

namespace device {

// Hands the device's modules to whoever asks for them over the bus.
struct ExternalManager {
  ExternalManager() = delete;

  static void init();
  static void destroy();
};

}  // namespace device
