#pragma once

#include <string>

namespace rt {

// The fonts that the application carries with it.
class Fonts {
 public:
  // From now on text formats find the font of this file under the name. False when it is no font.
  static bool add(const std::string& name, const std::string& file);
  // How the text library calls the font, or an empty text.
  static std::string describe(const std::string& name);
};

}  // namespace rt
