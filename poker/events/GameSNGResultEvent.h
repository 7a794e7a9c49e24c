#pragma once

#include "core/event/AnyEvent.h"

namespace poker {

// The own player's tournament has ended, on the service. `data` is the `SNGResultData`. Whoever prevents it shows the
// result himself.
class GameSNGResultEvent : public core::AnyEvent {
  RT_CLASS(GameSNGResultEvent, core::AnyEvent)
 public:
  static constexpr const char* TYPE = "__GameSNGResultEvent";

  explicit GameSNGResultEvent(rt::Value result = {}) : AnyEvent(TYPE, false, true) { data = std::move(result); }
};

}  // namespace poker
