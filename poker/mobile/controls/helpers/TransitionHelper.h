#pragma once

#include <algorithm>

namespace poker {

// The three parts of a swipe from screen to screen, whose progress runs from -1 to 1 and rests at 0. What belongs to
// one screen goes during the first third, what both share moves during the second.
struct TransitionHelper {
  TransitionHelper() = delete;

  static constexpr double THIRD = 1.0 / 3;
  static constexpr double TWO_THIRD = 2.0 / 3;

  static constexpr double truncSide(double progress) { return std::clamp(progress, -THIRD, THIRD); }
  static constexpr double truncMiddle(double progress) {
    return progress < 0 ? -truncMiddle(-progress) : std::clamp(progress - THIRD, 0.0, THIRD);
  }
  // From 0 to 1, or to -1.
  static constexpr double getSide(double progress) { return 3 * truncSide(progress); }
  static constexpr double getMiddle(double progress) { return 3 * truncMiddle(progress); }
  // From 0 to -1, whichever way the swipe goes.
  static constexpr double getAbsSide(double progress) { return std::min(getSide(progress), -getSide(progress)); }
};

}  // namespace poker
