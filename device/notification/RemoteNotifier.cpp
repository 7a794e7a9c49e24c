#include "device/notification/RemoteNotifier.h"

#include "runtime/Loop.h"

namespace device {

void RemoteNotifier::subscribe(std::vector<Style> wanted) {
  styles_ = std::move(wanted);
  rt::Loop::get().defer([self = rt::Ref<RemoteNotifier>(this)] {
    self->dispatch<RemoteNotificationEvent>(RemoteNotificationEvent::FAILED,
                                            rt::map({{"level", "error"}, {"code", "unavailable"}}));
  });
}

}  // namespace device
