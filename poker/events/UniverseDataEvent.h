#pragma once

#include "core/event/DataEvent.h"

namespace poker {

// An event of the model's root.
class UniverseDataEvent : public core::DataEvent {
  RT_CLASS(UniverseDataEvent, core::DataEvent)
 public:
  static constexpr const char* BLOCKED = "gameBlocked";  // the player is banned, or isn't any more

  using DataEvent::DataEvent;
};

}  // namespace poker
