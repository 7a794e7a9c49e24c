#pragma once

#include "runtime/Event.h"

namespace poker {

// A tap on a button at a free seat. It bubbles to the table's screen.
class SitEvent : public rt::Event {
  RT_CLASS(SitEvent, Event)
 public:
  static constexpr const char* SIT = "sit";
  static constexpr const char* INVITE = "sitEvent.invite";

  explicit SitEvent(std::string_view type = SIT, int32_t seat = 0) : Event(type, true), place(seat) {}

  const int32_t place;  // 0 for an invitation
};

}  // namespace poker
