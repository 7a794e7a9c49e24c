#pragma once

#include "core/event/AnyEvent.h"

namespace poker {

// What can be bought, on the service.
class BuyEvent : public core::AnyEvent {
  RT_CLASS(BuyEvent, core::AnyEvent)
 public:
  static constexpr const char* INFO_LOADED = "__BuyEvent.LOADED";
  static constexpr const char* INFO_LOAD_FAILED = "__BuyEvent.LOADFAILED";
  static constexpr const char* INFO_CORRUPTED = "__BuyEvent.INFO_CORRUPTED";  // it must be loaded again
  static constexpr const char* UNAVAILABLE = "__BuyEvent.UNAVAILABLE";        // he wanted to buy, and can't pay here

  using AnyEvent::AnyEvent;
};

}  // namespace poker
