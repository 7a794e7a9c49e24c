#pragma once

#include <string>
#include <vector>

namespace poker {

// The packs of timeline clips, by the names under which the animation manager keeps them. A pack's file bears its name.
struct Animations {
  static constexpr const char* MAIN_ANIMATIONS = "animations";
  static constexpr const char* NY_ANIMATIONS = "animations_ny";
  static constexpr const char* FEB_23_ANIMATIONS = "feb_23";
  static constexpr const char* APRIL1_ANIMATIONS = "april1";

  // Loaded at start-up: all of them, since a feast may begin while the client runs.
  static inline const std::vector<std::string> ALL = {MAIN_ANIMATIONS, NY_ANIMATIONS, FEB_23_ANIMATIONS,
                                                      APRIL1_ANIMATIONS};
};

}  // namespace poker
