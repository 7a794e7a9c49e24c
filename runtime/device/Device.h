#pragma once

#include <cstdint>
#include <string>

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

  // Shows an http or https address in the system's browser; anything else is refused. No shell sees the address.
  static bool openUrl(const std::string& url);
};

}  // namespace rt
