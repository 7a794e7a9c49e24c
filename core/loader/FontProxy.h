#pragma once

#include <string>
#include <string_view>

namespace core {

// The fonts that were loaded, for the runtime's own texts.
struct FontProxy {
  FontProxy() = delete;

  // From now on text formats find the font under the name. False, and reported, for what is no font.
  static bool addFont(const std::string& name, std::string_view file);
};

}  // namespace core
