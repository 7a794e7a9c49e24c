#pragma once

#include "runtime/Event.h"

namespace core {

// A request as an event: it carries data to whoever can serve it and an answer back. Subclasses take the same three
// constructor arguments.
class AnyEvent : public rt::Event {
  RT_CLASS(AnyEvent, rt::Event)
 public:
  using rt::Event::Event;

  rt::Value data;
  rt::Value retval;  // the answer that a listener leaves for the sender

  // Whether a listener took charge, so that the sender doesn't do it by itself.
  bool isImplemented() const { return implemented_; }
  void implement() { implemented_ = true; }
  void unimplement() { implemented_ = false; }

  // Of the same class, with the same data, but without the answer.
  rt::Ref<rt::Event> clone() const override;

 private:
  bool implemented_ = false;
};

}  // namespace core
