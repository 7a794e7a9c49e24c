#pragma once

#include "runtime/Event.h"

namespace core {

// A request as an event: it carries data to whoever can serve it and an answer back.
class AnyEvent : public rt::Event {
  RT_CLASS(AnyEvent, rt::Event)
 public:
  using rt::Event::Event;
  AnyEvent(const AnyEvent& other) : Event(other), data(other.data) {}  // without the answer

  rt::Value data;
  rt::Value retval;  // the answer that a listener leaves for the sender

  // Whether a listener took charge, so that the sender doesn't do it by itself.
  bool isImplemented() const { return implemented_; }
  void implement() { implemented_ = true; }
  void unimplement() { implemented_ = false; }

 private:
  bool implemented_ = false;
};

}  // namespace core
