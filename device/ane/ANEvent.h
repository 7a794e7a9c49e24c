#pragma once

#include "runtime/Event.h"

namespace device {

// News of a native module.
class ANEvent : public rt::Event {
  RT_CLASS(ANEvent, rt::Event)
 public:
  // Codes that the bridge keeps to itself.
  static constexpr const char* TRACE = "trace";
  static constexpr const char* RESPONSE = "response";
  static constexpr const char* EXCEPTION = "exception";

  explicit ANEvent(std::string_view type = {}, rt::Value payload = nullptr) : Event(type), data(std::move(payload)) {}

  std::string code;
  std::string level;  // under which the module keeps the payload, or a small result of its own
  rt::Value data;     // the payload, or null
};

}  // namespace device
