#include "device/social/PartnerReport.h"

#include "core/encode/Refdata.h"
#include "core/social/Social.h"
#include "core/utils/Console.h"
#include "runtime/Json.h"

namespace device {

using core::log;

std::string PartnerReport::partnerIn(const std::string& refdata) {
  if (refdata.empty()) return {};
  std::optional<std::string> text = core::Refdata::decodeString(refdata);
  if (!text) return refdata;
  rt::JsonResult content = rt::readJson(*text);
  if (content) return rt::fromValue<std::string>(content.value["partner"]);
  log("ZirizuVizApplication: decodeData (decode json)\n" + *text, content.error);
  return refdata;
}

void PartnerReport::send(const std::string& refdata) {
  destroy();
  std::string partner = partnerIn(refdata);
  loader_ = social::Social().makeLoader("/mobile/modify_user_data", rt::map({{"partner", partner}}),
                                        rt::map({{"severity", core::UniLoader::SEVERITY_CRITICAL}}));
  loader_->listen(rt::Event::COMPLETE, this, &PartnerReport::onSuccess);
  loader_->listen(core::UniLoader::LOAD_FAILED, this, &PartnerReport::onFail);
  log("ZirizuVizApplication.resendPartner: fetching from " + loader_->url() + ", query = " + partner);
  loader_->start();
}

void PartnerReport::destroy() {
  if (loader_) std::exchange(loader_, nullptr)->destroy();
}

void PartnerReport::onSuccess() { log("ZirizuVizApplication::resendPartner - success"); }
void PartnerReport::onFail() { log("ZirizuVizApplication::resendPartner - fail"); }

}  // namespace device
