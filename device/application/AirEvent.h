#pragma once

#include "runtime/Event.h"

namespace device {

// An event of the device layer.
class AirEvent : public rt::Event {
  RT_CLASS(AirEvent, rt::Event)
 public:
  explicit AirEvent(std::string_view type = {}, rt::Value value = {}) : Event(type), data(std::move(value)) {}

  rt::Value data;
};

}  // namespace device
