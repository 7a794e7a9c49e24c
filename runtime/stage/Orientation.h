#pragma once

#include "runtime/Event.h"

namespace rt {

// How the screen is turned against the way in which the device is usually held.
enum class Orientation : uint8_t { Default, RotatedLeft, RotatedRight, UpsideDown, Unknown };

class OrientationEvent : public Event {
  RT_CLASS(OrientationEvent, Event)
 public:
  static constexpr const char* CHANGING = "orientationChanging";  // cancelling it leaves the screen as it is
  static constexpr const char* CHANGE = "orientationChange";

  explicit OrientationEvent(std::string_view type = {}, Orientation was = {}, Orientation is = {})
      : Event(type, false, type == CHANGING), before(was), after(is) {}

  const Orientation before;
  const Orientation after;
};

}  // namespace rt
