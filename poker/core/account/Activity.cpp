#include "poker/core/account/Activity.h"

#include <algorithm>

#include "runtime/Loop.h"

namespace poker {

constexpr double CHECK_DELAY = 1000;

void Activity::initialize_() {
  CoreServiceComponent::initialize_();
  const std::vector<std::string> types = eventList();
  if (types.empty()) return;
  for (const std::string& type : types) bag.listen(dispatcher(), type, this, &Activity::onActivity);
  timer_ = rt::make<rt::Timer>(CHECK_DELAY);
  bag.listen(timer_.get(), rt::Timer::TIMER, this, &Activity::onTick);
  timer_->start();
}

void Activity::destroy_() {
  if (timer_) timer_->stop();
  callbacks_.clear();
  CoreServiceComponent::destroy_();
}

void Activity::onTick() {
  const auto due = callbacks_.find(++inacitveTime_);
  if (due == callbacks_.end()) return;
  for (const rt::Callback& callback : std::vector(due->second)) rt::guarded([&] { callback(); });
}

void Activity::registerInactiveCallback(int32_t seconds, const rt::Callback& callback) {
  if (!destroyed()) callbacks_[seconds].push_back(callback);
}

void Activity::unregisterInactiveCallback(const rt::Callback& callback) {
  for (auto& [seconds, waiting] : callbacks_) {
    const auto found = std::ranges::find(waiting, callback);
    if (found != waiting.end()) waiting.erase(found);
  }
  std::erase_if(callbacks_, [](const auto& entry) { return entry.second.empty(); });
}

}  // namespace poker
