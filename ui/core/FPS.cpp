#include "ui/core/FPS.h"

#include <algorithm>
#include <cmath>
#include <utility>

#include "runtime/Loop.h"

namespace ui {

void FPS::start() {
  passed_ = count_ = fps_ = 0;
  lastFrame_ = rt::Loop::get().clock().now();
  rt::Loop::get().frames().listen(rt::Loop::ENTER_FRAME, this, &FPS::onEnterFrame);
}

void FPS::stop() { rt::Loop::get().frames().unlisten(rt::Loop::ENTER_FRAME, this, &FPS::onEnterFrame); }

void FPS::onEnterFrame() {
  const rt::Loop& loop = rt::Loop::get();
  const double now = loop.clock().now();
  passed_ += std::max(1000 / loop.frameRate(), now - std::exchange(lastFrame_, now) - loop.rested());
  ++count_;
  if (passed_ < 1000) return;
  fps_ = static_cast<int>(std::lround(count_ * 1000 / passed_));
  passed_ = count_ = 0;
}

}  // namespace ui
