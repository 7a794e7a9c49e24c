#pragma once

#include "runtime/Event.h"

namespace ui {

// An event that carries one value of any kind.
class EventData : public rt::Event {
  RT_CLASS(EventData, Event)
 public:
  explicit EventData(std::string_view type = {}, const rt::Value& data = nullptr, bool bubbles = false,
                     bool cancelable = false)
      : Event(type, bubbles, cancelable), data_(data) {}
  const rt::Value& data() const { return data_; }

 private:
  rt::Value data_;
};

}  // namespace ui
