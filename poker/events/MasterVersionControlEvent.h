#pragma once

#include "core/event/AnyEvent.h"

namespace poker {

// Dispatched by the service right before it ends because the client's files have changed.
class MasterVersionControlEvent : public core::AnyEvent {
  RT_CLASS(MasterVersionControlEvent, core::AnyEvent)
 public:
  static constexpr const char* GLOBAL_RELOAD = "__MasterVersionControlEvent.globalReload";

  using AnyEvent::AnyEvent;
};

}  // namespace poker
