#include "poker/mobile/shell/BonusNotificationController.h"

#include <set>

#include "core/social/Social.h"
#include "core/utils/Platform.h"
#include "device/application/AirApplication.h"
#include "device/application/Run.h"
#include "poker/data/proxy/HTTPCommand.h"

namespace poker {

namespace {

// Each restart brings the data of the launch again, and a push that was tapped is among them.
struct Claims : rt::Object {
  std::set<std::string> ofRun;
};

std::string bonusIn(const rt::Value& push) { return rt::fromValue<std::string>(push["notification"]["bonus_data"]); }

void claim(const std::string& bonus) {
  if (bonus.empty()) return;
  device::ofRun<Claims>().ofRun.insert(bonus);
  social::Social().load(HTTPCommand::BONUS_URL_USE, rt::map({{"refdata", bonus}, {"relsrc", "push"}}));
}

}  // namespace

void BonusNotificationController::construct() {
  bag_.listen(&device::AirApplication::notifier(), device::NativeNotificationEvent::NOTIFICATION, this,
              &BonusNotificationController::onPush);
  const std::string bonus = bonusIn(core::Platform::extparams()["social"]["refdata"]["d"]);
  if (!device::ofRun<Claims>().ofRun.contains(bonus)) claim(bonus);
}

void BonusNotificationController::onPush(device::NativeNotificationEvent& event) { claim(bonusIn(event.payload)); }

}  // namespace poker
