#pragma once

#include "core/event/DataEvent.h"

namespace poker {

// Changes of a mini-game.
class MiniGameDataEvent : public core::DataEvent {
  RT_CLASS(MiniGameDataEvent, core::DataEvent)
 public:
  static constexpr const char* MINIGAME_COUNTER_CHANGE = "minigameCounterChange";  // bubbles

  using DataEvent::DataEvent;
};

}  // namespace poker
