#include "poker/core/promotion/OffersChecker.h"

#include "core/loader/UniLoader.h"
#include "poker/data/proxy/HTTPCommand.h"
#include "poker/data/proxy/XProxyData.h"

namespace poker {

void OffersChecker::initializeLately_() {
  CoreServiceComponent::initializeLately_();
  isReady_ = true;
  check();
}

void OffersChecker::serverCheck(const rt::Ref<Callback>& callback) {
  if (!isReady_) return;
  alarm_.set(AUTOCHECK, this, &OffersChecker::check);
  const auto attributes = rt::map({{"severity", core::UniLoader::SEVERITY_CRITICAL}});
  xproxy()->call(HTTPCommand::BONUS_OFFER_CHECK, rt::map({{"attrs", attributes}}), callback);
}

void OffersChecker::destroy_() {
  CoreServiceComponent::destroy_();
  isReady_ = false;
  alarm_.stop();
}

}  // namespace poker
