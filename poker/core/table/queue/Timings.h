#pragma once

namespace poker {

// Pauses between the steps of a hand, in seconds.
struct Timings {
  Timings() = delete;

  static inline double MOVE_FINISH_DELAY = 0.05;
  static inline double FINISH_ROUND_DELAY = 0.1;
  static inline double FINISH_ROUND_AFTER_DELAY = 0.5;  // before the cards are shown
  static inline double RESULT_ALL_IN_MODE_DELAY = 0.5;  // after the rest of the board
  static inline double RESULT_ENDGAME_DELAY = 0.7;
};

}  // namespace poker
