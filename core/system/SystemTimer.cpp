#include "core/system/SystemTimer.h"

#include <cmath>

#include "core/utils/time/TimeInterval.h"
#include "runtime/Loop.h"

namespace core {

namespace {

double monotonic() { return rt::Loop::get().clock().now(); }
double wall() { return rt::Loop::get().clock().wall(); }

}  // namespace

SystemTimer::SystemTimer() : anchorMonotonic_(monotonic()), anchorWall_(wall()), relativeZero_(anchorMonotonic_) {}

SystemTimer& SystemTimer::global() {
  static auto* timer = new rt::Ref<SystemTimer>(rt::make<SystemTimer>());
  return **timer;
}

double SystemTimer::getAbsoluteTime() {
  double now = monotonic();
  double device = wall();
  double expected = anchorWall_ + now - anchorMonotonic_;
  if (std::abs(expected - device) > TimeInterval::SECOND) {
    offset_ += expected - device;
    anchorMonotonic_ = now;
    anchorWall_ = device;
  }
  return device + offset_;
}

void SystemTimer::setAbsoluteTime(double time) {
  if (std::isnan(time)) return;
  double former = offset_;
  anchorWall_ = wall();
  anchorMonotonic_ = monotonic();
  offset_ = time - anchorWall_;
  if (offset_ == former) return;
  announce(SystemTimerEvent::ABSOLUTE_SYNC, offset_ - former);
  announce(SystemTimerEvent::RELATIVE_SYNC, offset_ - former);
}

void SystemTimer::setAbsoluteTimeOffset(double offset) {
  if (std::isnan(offset) || offset == offset_) return;
  double delta = offset - std::exchange(offset_, offset);
  announce(SystemTimerEvent::ABSOLUTE_SYNC, delta);
  announce(SystemTimerEvent::RELATIVE_SYNC, delta);
}

void SystemTimer::setRelativeTimeStart(double absoluteTime) {
  if (std::isnan(absoluteTime) || absoluteTime == relativeZero_) return;
  double delta = std::exchange(relativeZero_, absoluteTime) - absoluteTime;
  announce(SystemTimerEvent::RELATIVE_SYNC, delta);
}

void SystemTimer::announce(const char* type, double delta) {
  if (hasEventListener(type)) dispatchEvent_(*rt::make<SystemTimerEvent>(type, false, false, delta));
}

}  // namespace core
