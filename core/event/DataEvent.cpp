#include "core/event/DataEvent.h"

namespace core {

std::string DataEvent::toString() const {
  std::string text = Event::toString();
  text.pop_back();
  return text + " data=" + (data ? data->toString() : "null") + "]";
}

}  // namespace core
