#include "host/Calendar.h"

#include <algorithm>

namespace host {

int64_t Calendar::weekOf(int64_t date) {
  constexpr int64_t FIRST_MONDAY = -3 * DAY;  // 1970 began on a Thursday
  return date - (date - FIRST_MONDAY) % WEEK;
}

void Calendar::open(int64_t lastDay, bool isAtHome) {
  day_ = lastDay;
  isAtHome_ = isAtHome;
  look();
}

void Calendar::look() {
  const int64_t last = std::exchange(day_, today());
  for (const auto& [name, span] : std::map(running_)) {
    if (span.till <= now()) end(name);
  }
  if (isAtHome_) startPlanned();
  if (last != day_) {
    for (auto& hear : std::vector(onNewDay)) hear(last);
  }
  // A machine that sleeps doesn't count the time: so it looks more often than it must.
  constexpr int64_t PATIENCE = 600;
  int64_t next = std::min(day_ + DAY, now() + PATIENCE);
  for (const auto& [name, span] : running_) next = std::min(next, span.till);
  rt::Loop::get().cancel(timer_);
  timer_ = rt::Loop::get().after(static_cast<double>(next * 1000 - rt::Loop::get().wall()), [this] { look(); });
}

void Calendar::startPlanned() {
  for (const Plan& plan : plan_) {
    int64_t from = thisWeek() + plan.first * DAY + plan.delay;
    if (from > now()) from -= WEEK;
    const int64_t till = from + plan.days * DAY - plan.delay;
    if (till <= now() || isRunning(plan.name)) continue;
    running_[plan.name] = {from, till};
    for (auto& hear : std::vector(onBorder)) hear(plan.name, true);
  }
}

void Calendar::start(const std::string& name, int64_t seconds) {
  running_[name] = {now(), now() + seconds};
  for (auto& hear : std::vector(onBorder)) hear(name, true);
  look();
}

void Calendar::end(const std::string& name) {
  if (running_.erase(name) == 0) return;
  for (auto& hear : std::vector(onBorder)) hear(name, false);
}

const Calendar::Span* Calendar::span(std::string_view name) const {
  auto found = running_.find(name);
  return found == running_.end() ? nullptr : &found->second;
}

}  // namespace host
