#pragma once

#include "runtime/Event.h"

namespace core {

// A display object that takes no events from outside. Turns of the mouse wheel go to what lies inside of it.
class ISecureDispatcher {
 public:
  virtual bool dispatchEvent(rt::Event& event) = 0;

 protected:
  ~ISecureDispatcher() = default;
};

}  // namespace core
