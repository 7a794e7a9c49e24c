#include "core/xclient/XEvent.h"

namespace core {

rt::Ref<rt::Event> XEvent::clone() const {
  auto copy = rt::make<XEvent>(type(), packet, reason);
  copy->data = data;
  return copy;
}

}  // namespace core
