#include "core/stat/backend/StatBackend.h"

namespace core {

void StatBackend::sendEvent(const rt::Ref<StatEvent>& event) {
  if (isDestroyed_) return;
  queue_.push_back(event);
  if (timer_ == 0) timer_ = rt::after(bulkDelay_, this, &StatBackend::sendQueue);
}

void StatBackend::sendQueue() {
  timer_ = 0;
  sendEvents(std::exchange(queue_, {}));
}

void StatBackend::destroy() {
  if (std::exchange(isDestroyed_, true)) return;
  rt::Loop::get().cancel(std::exchange(timer_, 0));
  if (sendOnDestroy && !queue_.empty()) sendQueue();
  queue_.clear();
}

}  // namespace core
