#pragma once

#include "core/event/DataEvent.h"

namespace poker {

// About scratch cards. All of them bubble, but for the total that the game itself announces.
class ScratchersDataEvent : public core::DataEvent {
  RT_CLASS(ScratchersDataEvent, core::DataEvent)
 public:
  static constexpr const char* SCRATCHERS_SCRATCH = "scratchersScratch";             // on a cell
  static constexpr const char* SCRATCHERS_BUY = "scratchersBuy";                     // there are more of a kind
  static constexpr const char* SCRATCHERS_WASTED = "scratchersWasted";               // a card is decided
  static constexpr const char* SCRATCHERS_AMOUNT_CHANGE = "scratchersAmountChange";  // of a kind, or of all
  static constexpr const char* SCRATCHERS_FREE_CHANGE = "scratchersFreeChange";      // `delta` came as a present
  static constexpr const char* SCRATCHERS_RESET = "scratchersReset";                 // a new card lies there
  static constexpr const char* SCRATCHERS_REQUEST_ERROR = "scratchersRequestError";  // it wasn't bought or used

  explicit ScratchersDataEvent(std::string_view type = {}, bool bubbling = true, int32_t added = 0)
      : DataEvent(type, bubbling), delta(added) {}

  const int32_t delta;
};

}  // namespace poker
