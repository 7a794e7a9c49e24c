#pragma once

namespace poker {

// Where a ladder stands, and what its next round costs.
struct NroundsDataState {
  NroundsDataState() = delete;

  static constexpr const char* ANNOUNCED = "announced";
  static constexpr const char* ACTIVE = "active";
  static constexpr const char* PASSED = "passed";
  static constexpr const char* UNSUPPORTED = "unsupported";  // this version of the program can't play it

  // What the next round costs.
  static constexpr const char* ENTRY_FREE = "free";          // the first attempt is a present
  static constexpr const char* ENTRY_CONTINUE = "continue";  // nothing: the player has won it
  static constexpr const char* ENTRY_BUY = "buy";
};

}  // namespace poker
