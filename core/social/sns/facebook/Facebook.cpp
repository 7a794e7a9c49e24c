#include "core/social/sns/facebook/Facebook.h"

#include <stdexcept>

#include "core/application/Application.h"
#include "core/social/sns/facebook/FacebookJSAPI.h"
#include "core/social/sns/facebook/FacebookNativeAPI.h"
#include "core/social/sns/facebook/FacebookPayment.h"
#include "core/social/sns/facebook/FacebookPrivileges.h"
#include "core/social/sns/facebook/FacebookReferrer.h"
#include "core/social/sns/facebook/FacebookUsers.h"
#include "core/social/sns/facebook/FacebookViral.h"
#include "core/utils/Hash.h"

namespace social {

void Facebook::assemble() {
  SNS::assemble();
  FacebookAPILoader::oAuthToken = rt::fromValue<std::string>(initialSNSInfo["oauth_token"]);
  std::string version = rt::fromValue<std::string>(initialSNSInfo["api_version"]);
  if (!version.empty()) VERSION = version;
  bool isRecent = core::Version(VERSION.substr(VERSION.starts_with('v'))) >= core::Version("2.0");
  feature->extCanvasUI = feature->stream = feature->wall = feature->friendRequest = feature->multiFriendRequest =
      feature->action = feature->scores = feature->earnCurrency = feature->like = feature->groups =
          feature->textLimitInBytes = true;
  feature->invitableFriends = isRecent;
  if (!isRecent) throw std::runtime_error("older versions are deprecated");

  extapi = ExtAPI::createExtAPI<FacebookJSAPI, FacebookNativeAPI>();
  referrer = rt::make<FacebookReferrer>();
  privileges = rt::make<FacebookPrivileges>();
  users = rt::make<FacebookUsers>();
  viral = rt::make<FacebookViral>();
  if (!hasShop) payment = rt::make<FacebookPayment>();
  if (payment && dynamic_cast<FacebookNativeAPI*>(extapi.get())) {
    payment->listen(PaymentEvent::TRACK_PURCHASE, this, &Facebook::onPurchase);
  }
  async->done(INIT_ASYNC_SOCIAL);
}

void Facebook::destroy() {
  if (payment) payment->unlisten(PaymentEvent::TRACK_PURCHASE, this, &Facebook::onPurchase);
  SNS::destroy();
  FacebookAPILoader::oAuthToken.clear();
}

core::URI Facebook::openGraphURL(const ViralObject& object, const rt::Value& more) const {
  core::URI address("http://" + core::Application::host() + "/social/sns/facebook/opengraph/object");
  address.setQuery(core::Hash::merge(rt::map({{"data", object.toJSON()}, {"version", VERSION}}), {more}));
  return address;
}

void Facebook::onPurchase(PaymentEvent& event) {
  const std::string currency = event.item ? event.item->currencyID() : "";
  if (!currency.empty()) dynamic_cast<FacebookNativeAPI&>(*extapi).logPurchase(event.item->localPrice(), currency);
}

}  // namespace social
