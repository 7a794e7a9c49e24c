#include "core/social/sns/vkontakte/Vkontakte.h"

#include "core/application/Application.h"
#include "core/social/photo/Photos.h"
#include "core/social/sns/vkontakte/VkontakteJSAPI.h"
#include "core/social/sns/vkontakte/VkontaktePayment.h"
#include "core/social/sns/vkontakte/VkontaktePhotoLoader.h"
#include "core/social/sns/vkontakte/VkontaktePrivileges.h"
#include "core/social/sns/vkontakte/VkontakteReferrer.h"
#include "core/social/sns/vkontakte/VkontakteUsers.h"
#include "core/social/sns/vkontakte/VkontakteViral.h"
#include "core/utils/Platform.h"
#include "runtime/net/Http.h"

using core::Application;

namespace social {

void Vkontakte::assemble() {
  SNS::assemble();
  if (core::Platform::web()) {
    VkontakteAPILoader::oAuthToken = rt::fromValue<std::string>(initialSNSParams["access_token"]);
    skipAutoInstall = false;
  } else {
    VkontakteAPILoader::oAuthToken = sign;
    VkontakteAPILoader::PROXY_API_URL =
        Application::urlScheme() + "://" + Application::host() + "/social/sns/vkontakte/proxy";
  }
  app->installed = initialSNSParams["is_app_user"].toText() == "1";
  feature->wall = feature->friendRequest = feature->groups = feature->shortcut = feature->titleEditing = true;
  feature->call = core::Platform::web();

  extapi = ExtAPI::createExtAPI<VkontakteJSAPI, VkontakteNativeAPI>();
  referrer = rt::make<VkontakteReferrer>();
  privileges = rt::make<VkontaktePrivileges>(initialSNSParams["api_settings"].toInt());
  users = rt::make<VkontakteUsers>();
  viral = rt::make<VkontakteViral>();
  if (!hasShop) payment = rt::make<VkontaktePayment>();
  photos = rt::make<Photos>(&VkontaktePhotoLoader::classOf(), PhotosAbilities{true, true, true, true, true});
  extapi->listen(IVkontakteExtAPI::APPLICATION_ADDED, this, &Vkontakte::onAdded);
  async->done(INIT_ASYNC_SOCIAL);
}

void Vkontakte::destroy() {
  SNS::destroy();
  VkontakteAPILoader::oAuthToken.clear();
}

void Vkontakte::showInstallBox() {
  event(ANY_OVERLAY_DIALOG_OPENED);
  dynamic_cast<IVkontakteExtAPI&>(*extapi).callMethod("showInstallBox");
}

void Vkontakte::setPageTitle(const std::string& title) {
  dynamic_cast<IVkontakteExtAPI&>(*extapi).callMethod("setTitle", {title});
}

void Vkontakte::setShortcutName(const std::string& name) {
  rt::make<VkontakteAPILoader>()->callAPI("setNameInMenu", rt::map({{"name", name}}));
}

void Vkontakte::navigateToURL(const std::string& url, const rt::Value& fields) {
  std::string address = url;
  if (fields.map()) {
    for (const auto& [key, value, erased] : *fields.map()) {
      address += address.find('?') == std::string::npos ? "?" : "&";
      address += rt::encodeUriComponent(key) + "=" + rt::encodeUriComponent(value.toText());
    }
  }
  navigateTopURL(address);
}

void Vkontakte::showLeadsPaymentBox(int32_t offerID) {
  event(ANY_OVERLAY_DIALOG_OPENED);
  auto order = rt::map({{"type", "offers"}});
  if (offerID != -1) order->set("offer_id", offerID);
  dynamic_cast<IVkontakteExtAPI&>(*extapi).callMethod("showOrderBox", {order});
}

rt::Ref<VkontakteAPILoader> Vkontakte::leadsGetActive() {
  auto loader = rt::make<VkontakteAPILoader>();
  loader->prepareAPI("leads.getActive");
  return loader;
}

}  // namespace social
