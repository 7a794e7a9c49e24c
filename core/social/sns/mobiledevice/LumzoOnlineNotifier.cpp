#include "core/social/sns/mobiledevice/LumzoOnlineNotifier.h"

#include "core/external/External.h"
#include "core/social/Social.h"
#include "core/social/sns/mobiledevice/LumzoAPILoader.h"

using core::External;

namespace social {

namespace {

constexpr int64_t INTERVAL = 600000;

}  // namespace

void LumzoOnlineNotifier::assemble() {
  if (External::available()) {
    External::subscribe(External::APP_BACKGROUND, {this, &LumzoOnlineNotifier::onBackground});
    External::subscribe(External::APP_FOREGROUND, {this, &LumzoOnlineNotifier::onForeground});
  }
  send();
}

void LumzoOnlineNotifier::destroy() {
  timer_.stop();
  if (!External::available()) return;
  External::unsubscribe(External::APP_BACKGROUND, {this, &LumzoOnlineNotifier::onBackground});
  External::unsubscribe(External::APP_FOREGROUND, {this, &LumzoOnlineNotifier::onForeground});
}

void LumzoOnlineNotifier::send() {
  lastTime_ = rt::Loop::get().now();
  timer_.set(INTERVAL, this, &LumzoOnlineNotifier::send);
  rt::make<LumzoAPILoader>()->callAPI("on_active_user",
                                      rt::map({{"user_id", Social().exportViralID(Social().myself->id())},
                                               {"app_id", rt::Value(Social().app->id).toNumber()}}));
}

void LumzoOnlineNotifier::onForeground() {
  int64_t left = lastTime_ + INTERVAL - rt::Loop::get().now();
  if (left <= 0) return send();
  timer_.set(static_cast<double>(left), this, &LumzoOnlineNotifier::send);
}

}  // namespace social
