#pragma once

#include "core/event/AnyEvent.h"

namespace poker {

// The player's tournament has ended. `data` is the `SNGResultData`. Dispatched by the service, and again by the
// tournament's promotion for its own listeners. Listeners that show the result themselves prevent the default.
class GameSNGResultEvent : public core::AnyEvent {
  RT_CLASS(GameSNGResultEvent, core::AnyEvent)
 public:
  static constexpr const char* TYPE = "__GameSNGResultEvent";

  explicit GameSNGResultEvent(rt::Value result = {}) : AnyEvent(TYPE, false, true) { data = std::move(result); }
};

}  // namespace poker
