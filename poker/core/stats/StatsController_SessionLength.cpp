#include "poker/core/stats/StatsController_SessionLength.h"

#include "core/external/External.h"
#include "poker/core/service/Service.h"
#include "poker/core/stats/Stats_.h"
#include "poker/data/UniverseData.h"
#include "poker/data/config/ConfigurationData.h"

namespace poker {

namespace {

constexpr double TICK = 5000;

using core::External;

}  // namespace

void StatsController_SessionLength::initializeLately_() {
  CoreServiceComponent::initializeLately_();
  core().stats()->factory().sessionLength(0)->send();
  countedTill_ = rt::Loop::get().now();
  if (External::available()) {
    isInBackground_ = !External::call(External::APP_CHECK_FOREGROUND).toBool();
    const rt::Callback foreground{this, &StatsController_SessionLength::onForeground};
    const rt::Callback background{this, &StatsController_SessionLength::onBackground};
    External::subscribe(External::APP_FOREGROUND, foreground);
    External::subscribe(External::APP_BACKGROUND, background);
    bag.undo([foreground, background] {
      if (!External::available()) return;
      External::unsubscribe(External::APP_FOREGROUND, foreground);
      External::unsubscribe(External::APP_BACKGROUND, background);
    });
  }
  tick_.set(TICK, this, &StatsController_SessionLength::onTick);
}

void StatsController_SessionLength::destroy_() {
  tick_.stop();
  CoreServiceComponent::destroy_();
}

void StatsController_SessionLength::onTick() {
  tick_.set(TICK, this, &StatsController_SessionLength::onTick);
  if (!isInBackground_) count();
}

void StatsController_SessionLength::onBackground() {
  count();
  isInBackground_ = true;
}

void StatsController_SessionLength::onForeground() {
  countedTill_ = rt::Loop::get().now();
  isInBackground_ = false;
}

void StatsController_SessionLength::count() {
  const auto now = rt::Loop::get().now();
  passed_ += now - std::exchange(countedTill_, now);
  const std::vector<double>& thresholds = universe()->config()->statsSessionTimings();
  if (thresholds.empty() || static_cast<double>(passed_) / 1000 < thresholds[threshold_]) return;
  passed_ = 0;
  const auto seconds = static_cast<int32_t>(thresholds[threshold_]);
  threshold_ = std::min(threshold_ + 1, thresholds.size() - 1);
  core().stats()->factory().sessionLength(seconds)->send();
}

}  // namespace poker
