#pragma once

#include "core/event/AnyEvent.h"

namespace poker {

// The croupiers of the room, on the service.
class CrupieEvent : public core::AnyEvent {
  RT_CLASS(CrupieEvent, core::AnyEvent)
 public:
  static constexpr const char* RESET = "__CrupieEvent.reset";  // he has left the room
  static constexpr const char* CHANGED = "__CrupieEvent.changed";
  static constexpr const char* MAIN_CRUPIE_CHANGED = "__CrupieEvent.mainCrupieChanged";  // the data are his user
  static constexpr const char* SIGNIFICANT_CRUPIE_VALUES_CHANGED = "__CrupieEvent.significantCrupieChanged";

  using AnyEvent::AnyEvent;
};

}  // namespace poker
