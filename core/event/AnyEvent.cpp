#include "core/event/AnyEvent.h"

namespace core {

rt::Ref<rt::Event> AnyEvent::clone() const {
  rt::Ref<rt::Object> made = classInfo().create();
  rt::Ref<AnyEvent> copy(static_cast<AnyEvent*>(made.get()));
  copy->resemble(*this);
  copy->data = data;
  return copy;
}

}  // namespace core
