#include "ui/core/FPS.h"

#include "runtime/Loop.h"

namespace ui {

void FPS::start() {
  count_ = fps_ = 0;
  windowStart_ = rt::Loop::get().now();
  rt::Loop::get().frames().listen(rt::Loop::ENTER_FRAME, this, &FPS::onEnterFrame);
}

void FPS::stop() { rt::Loop::get().frames().unlisten(rt::Loop::ENTER_FRAME, this, &FPS::onEnterFrame); }

void FPS::onEnterFrame() {
  ++count_;
  int64_t now = rt::Loop::get().now();
  if (now - windowStart_ < 1000) return;
  fps_ = count_;
  count_ = 0;
  windowStart_ = now;
}

}  // namespace ui
