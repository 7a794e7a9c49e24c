#pragma once

#include "core/event/DataEvent.h"

namespace poker {

// Something about a buddy has changed. The target is his `BuddyUserData`.
class BuddyDataEvent : public core::DataEvent {
  RT_CLASS(BuddyDataEvent, core::DataEvent)
 public:
  static constexpr const char* BUDDY_STATE_CHANGE = "buddyStateChange";  // bubbles

  using DataEvent::DataEvent;
};

}  // namespace poker
