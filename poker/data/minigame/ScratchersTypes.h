#pragma once

#include <array>
#include <string>
#include <string_view>

namespace poker {

// Kinds of scratch cards.
struct ScratchersTicketType {
  ScratchersTicketType() = delete;

  static constexpr const char* BRONZE = "bronze";
  static constexpr const char* SILVER = "silver";
  static constexpr const char* GOLDEN = "golden";

  static constexpr std::array<const char*, 3> allTypes() { return {BRONZE, SILVER, GOLDEN}; }  // as servers number them
  static int32_t toNumber(std::string_view type);                                              // 0 for a stranger
  static std::string fromNumber(int32_t number);  // empty for another number
};

// How many cells decide a card.
struct ScratchersMode {
  ScratchersMode() = delete;

  static constexpr int32_t SHORT = 0;
  static constexpr int32_t LONG = 1;  // all may be opened
  static constexpr int32_t FOURFOLD = 2;

  static int32_t fromString(std::string_view name);  // as servers call them, in any case
};

// What the lobby's row of free scratch cards says.
struct ScratchersBannerState {
  ScratchersBannerState() = delete;

  static constexpr const char* BANNER = "state0";       // the player has no cards
  static constexpr const char* HAS_TICKETS = "state1";  // he has
  static constexpr const char* FREE = "state2";         // new ones wait for him

  static constexpr std::array<const char*, 3> getAll() { return {BANNER, HAS_TICKETS, FREE}; }
};

// How a cell is lit.
struct ScratchersCellHighlight {
  ScratchersCellHighlight() = delete;

  static constexpr int32_t NONE = 0;
  static constexpr int32_t LOW = 1;   // what the player nearly had
  static constexpr int32_t HIGH = 2;  // what he wins, or the best pair so far
};

}  // namespace poker
