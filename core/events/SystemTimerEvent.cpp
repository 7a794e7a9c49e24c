#include "core/events/SystemTimerEvent.h"

#include "runtime/Number.h"

namespace core {

std::string SystemTimerEvent::toString() const {
  auto flag = [](bool value) { return value ? "true" : "false"; };
  return "[SystemTimerEvent type=\"" + type() + "\" bubbles=" + flag(bubbles()) + " cancelable=" + flag(cancelable()) +
         " delta=" + rt::numberText(delta) + "]";
}

}  // namespace core
