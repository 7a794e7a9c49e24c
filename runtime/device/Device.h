#pragma once

#include <cstdint>
#include <functional>
#include <string>
#include <string_view>

namespace rt {

// What can be learned about the device, and its small services.
struct Device {
  static std::string system();        // "Linux 6.1.0"
  static std::string manufacturer();  // of the machine; empty where it isn't known
  static std::string model();
  static std::string locale();   // "en_US"; that too where none is set
  static int64_t memoryInUse();  // by this process, in bytes

  // Without a display the clipboard belongs to this program alone.
  static std::string clipboard();
  static bool setClipboard(const std::string& text);

  // Shows an http or https address in the system's browser. Anything else is refused, except an address of the one
  // other scheme that the caller names, which opens another application. No shell sees the address.
  static bool openUrl(const std::string& url, std::string_view scheme = {});
  static inline std::function<bool(const std::string& url)> urlOpener;  // in the system's place, for tests
};

}  // namespace rt
