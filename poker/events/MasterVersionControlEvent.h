#pragma once

#include "core/event/AnyEvent.h"

namespace poker {

// On the service, right before its end.
class MasterVersionControlEvent : public core::AnyEvent {
  RT_CLASS(MasterVersionControlEvent, core::AnyEvent)
 public:
  static constexpr const char* GLOBAL_RELOAD = "__MasterVersionControlEvent.globalReload";

  using AnyEvent::AnyEvent;
};

}  // namespace poker
