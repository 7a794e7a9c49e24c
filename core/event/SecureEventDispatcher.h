#pragma once

#include "runtime/Event.h"

namespace core {

// Everybody may listen here, but only the class itself dispatches, with `dispatchEvent_`.
class SecureEventDispatcher : public rt::EventDispatcher {
  RT_CLASS(SecureEventDispatcher, rt::EventDispatcher)
 public:
  // Listeners see `target` as the event's target; without one, the dispatcher itself. The target outlives it.
  explicit SecureEventDispatcher(rt::Object* target = nullptr) : target_(target) {}

  using EventDispatcher::dispatchEvent;
  // Throws a `NotImplementedError`.
  bool dispatchEvent(rt::Event& event) final;

 protected:
  bool dispatchEvent_(rt::Event& event) { return EventDispatcher::dispatchEvent(event); }
  using EventDispatcher::dispatchOrThrow;
  rt::Object* eventTarget() override { return target_ ? target_ : this; }

 private:
  rt::Object* target_;
};

}  // namespace core
