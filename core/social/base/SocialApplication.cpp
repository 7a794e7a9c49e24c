#include "core/social/base/SocialApplication.h"

#include "core/application/Settings.h"
#include "core/net/URI.h"

namespace social {

namespace {

std::string text(const rt::Value& value) { return rt::fromValue<std::string>(value); }

}  // namespace

void SocialApplicationIOSData::setData(const rt::Value& data) {
  id = text(data["id"]);
  name = text(data["name"]);
}

void SocialApplicationAndroidData::setData(const rt::Value& data) { id = text(data["id"]); }

void SocialApplication::setData(const rt::Value& data) {
  id = text(data["id"]);
  name = text(data["name"]);
  namespace_ = text(data["namespace"]);
  url = text(data["url"]);
  publicKey = text(data["ckey"]);
  communityURL = text(data["community_url"]);
  iosData.setData(data["IOS"]);
  androidData.setData(data["Android"]);
}

std::string SocialApplication::appStoreLink(const std::string& country) const {
  if (iosData.id.empty()) return {};
  return "https://" + core::Settings::appStore + "/" + (country.empty() ? "" : country + "/") + "app/" +
         (iosData.name.empty() ? name : iosData.name) + "/id" + iosData.id;
}

std::string SocialApplication::googlePlayLink() const {
  if (androidData.id.empty()) return {};
  return core::URI("https://" + core::Settings::googlePlay + "/store/apps/details", rt::map({{"id", androidData.id}}))
      .toString();
}

}  // namespace social
