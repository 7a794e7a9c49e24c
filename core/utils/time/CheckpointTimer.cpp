#include "core/utils/time/CheckpointTimer.h"

#include <stdexcept>

namespace core {

CheckpointTimer::CheckpointTimer(std::vector<int> checkpoints, bool isInfinite)
    : checkpoints_(std::move(checkpoints)), infinit_(isInfinite) {
  if (checkpoints_.empty()) throw std::invalid_argument("empty checkpoints");
}

void CheckpointTimer::start() {
  if (running_) return;
  running_ = true;
  arm();
}

void CheckpointTimer::stop() {
  running_ = false;
  inner_.stop();
}

void CheckpointTimer::reset() {
  stop();
  passed_ = 0;
}

void CheckpointTimer::arm() {
  if (passed_ < checkpoints_.size()) inner_.set(checkpoints_[passed_] * 1000.0, this, &CheckpointTimer::pass);
}

void CheckpointTimer::pass() {
  ++passed_;
  arm();
  dispatch(passed_ < checkpoints_.size() || infinit_ ? rt::Timer::TIMER : rt::Timer::TIMER_COMPLETE);
}

}  // namespace core
