#include "core/social/sns/facebook/FacebookReferrer.h"

#include "core/social/Social.h"

namespace social {

FacebookReferrer::FacebookReferrer() {
  const rt::Value& launch = Social().initialSNSParams;
  std::string place = rt::fromValue<std::string>(launch["ref"]);
  if (place == "bookmarks") {
    type = TYPE_MENU;
    appRequests_ = launch["count"].toInt();
  }
  std::string source = rt::fromValue<std::string>(launch["fb_source"]);
  if (source.empty()) source = place;
  if (!source.empty()) rawType = source;
}

}  // namespace social
