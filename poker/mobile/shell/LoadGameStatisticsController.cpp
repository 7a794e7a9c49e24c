#include "poker/mobile/shell/LoadGameStatisticsController.h"

#include "core/external/External.h"
#include "core/l10n/L10N.h"
#include "core/shared/SharedInstance.h"
#include "core/social/Social.h"
#include "core/social/stat/StatWrapper.h"
#include "core/utils/Console.h"
#include "device/social/ZirizuVizApplication.h"
#include "runtime/Loop.h"

namespace poker {

using core::External;
using App = device::ZirizuVizApplication;

namespace {

constexpr const char* IS_OLD = "old";

rt::Ref<core::SharedInstance> loadStore() { return rt::make<core::SharedInstance>("TVLM_LOAD_GAME_STATISTICS", "/"); }

}  // namespace

void LoadGameStatisticsController::assemble() {
  isNew_ = !loadStore()->data()[IS_OLD].toBool();
  AbstractController::assemble();
}

void LoadGameStatisticsController::construct() {
  destruct();
  isWaiting_ = true;
  External::subscribe(External::AIR_SOCIAL_READY_NOTIFY, {this, &LoadGameStatisticsController::onReady});
  App::addEventListener(App::AUTH_COMPLETE, {this, &LoadGameStatisticsController::onLogin});
}

void LoadGameStatisticsController::destruct() {
  loggedInAt_ = 0;
  if (!std::exchange(isWaiting_, false)) return;
  if (External::available()) {
    External::unsubscribe(External::AIR_SOCIAL_READY_NOTIFY, {this, &LoadGameStatisticsController::onReady});
  }
  App::removeEventListener(App::AUTH_COMPLETE, {this, &LoadGameStatisticsController::onLogin});
}

void LoadGameStatisticsController::onLogin() { loggedInAt_ = rt::Loop::get().now(); }

void LoadGameStatisticsController::onReady() {
  if (loggedInAt_ == 0) return;
  const int64_t elapsed = rt::Loop::get().now() - loggedInAt_;
  core::log("load time: ", elapsed);
  auto event = rt::make<social::SocialStatEvent>("game_load", static_cast<double>(elapsed));
  event->set("uniq1", core::L10N::lang);
  event->set("uniq2", isNew_ ? "new" : "old");
  event->set("uniq3", social::Social().name());
  event->v = 2;
  if (const auto& stat = social::Social().stat) stat->event(event);
  const auto known = loadStore();
  if (!known->data()[IS_OLD].toBool()) {
    known->data().set(IS_OLD, true);
    known->flush();
  }
  destruct();
}

}  // namespace poker
