#pragma once

#include "core/event/AnyEvent.h"
#include "core/utils/Console.h"

namespace core {

// The dispatcher from which services, the socket client, the social layer and the device wrappers derive. It sends a
// request as an event and reads the answer back:
//
//   rt::Value table = location->event("findTable", blind);
class EvDispatcher : public rt::EventDispatcher {
  RT_CLASS(EvDispatcher, rt::EventDispatcher)
 public:
  // What the listeners left as the answer; nothing when nobody did.
  template <class E = AnyEvent>
  rt::Value event(std::string_view type, const rt::Value& data = {}, bool bubbles = false, bool cancelable = false) {
    if (!willTrigger(type)) return {};
    auto request = rt::make<E>(type, bubbles, cancelable);
    request->data = data;
    dispatchEvent(*request);
    return request->retval;
  }

  template <class... T>
  void globalTrace(const T&... values) const {
    Console::log(values...);
  }

  std::string toString() const override { return std::string(classInfo().name()); }
};

}  // namespace core
