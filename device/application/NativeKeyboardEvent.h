#pragma once

#include <string>

#include "runtime/Event.h"

namespace device {

class NativeKeyboardEvent : public rt::Event {
  RT_CLASS(NativeKeyboardEvent, rt::Event)
 public:
  static constexpr const char* KEYBOARD_DONE_EVENT = "main.keyboard.done";
  static constexpr const char* KEYBOARD_RESIZE_EVENT = "main.keyboard.resize";

  explicit NativeKeyboardEvent(std::string_view type = {}) : Event(type) {}
};

}  // namespace device
