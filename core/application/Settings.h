#pragma once

#include <string>

namespace core {

// Where the services lie that the client talks to besides its own game host, and what it is known by there. A launcher
// may change them before the start; tests put their host here.
struct Settings {
  Settings() = delete;

  // ---- Links to the stores' pages
  static inline std::string appStore = "apps.apple.com";
  static inline std::string googlePlay = "play.google.com";
};

}  // namespace core
