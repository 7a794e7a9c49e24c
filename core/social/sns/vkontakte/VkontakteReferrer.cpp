#include "core/social/sns/vkontakte/VkontakteReferrer.h"

#include "core/social/Social.h"

namespace social {

VkontakteReferrer::VkontakteReferrer() {
  auto launch = [](const char* key) { return rt::fromValue<std::string>(Social().initialSNSParams[key]); };
  if (std::string owner = launch("user_id"); owner != "0") setOwnerUserID(owner);
  rawType = launch("referrer");
  if (rawType == "menu") {
    type = TYPE_MENU;
  } else if (rawType.starts_with("wall_view") || rawType.starts_with("wall_post")) {
    bool isView = rawType.starts_with("wall_view");
    std::string rest = rawType.substr(9);
    if (!rest.empty() && rest != "_inline") return;
    type = TYPE_WALL;
    if (isView) contextUserID = launch("poster_id");
    if (!isView) requestedVisualType = VISUAL_TYPE_POST;
    if (!rest.empty()) requestedVisualMode = VISUAL_MODE_INLINE;
  } else if (std::string key = launch("call_key"); rawType == "call" && !key.empty() && key != "null") {
    type = TYPE_CALL;
    contextUserID = key.substr(0, key.find("_call_"));
  }
}

}  // namespace social
