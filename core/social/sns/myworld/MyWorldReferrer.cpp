#include "core/social/sns/myworld/MyWorldReferrer.h"

#include "core/social/Social.h"

namespace social {

MyWorldReferrer::MyWorldReferrer() {
  struct Place {
    std::string_view name;
    Type type;
    int subtype;
    const char* owner;
  };
  constexpr const char* FRIEND = "referer_id";
  constexpr Place PLACES[] = {{"invitation", TYPE_INVITATION, 0, FRIEND},
                              {"stream.install", TYPE_STREAM, SUBTYPE_STREAM_INSTALL, FRIEND},
                              {"stream.publish", TYPE_STREAM, SUBTYPE_STREAM_PUBLISH, FRIEND},
                              {"installed_apps", TYPE_PROFILE, SUBTYPE_PROFILE_APPS, FRIEND},
                              {"catalog", TYPE_CATALOG, SUBTYPE_CATALOG_DEFAULT, nullptr},
                              {"mailru_featured", TYPE_CATALOG, SUBTYPE_CATALOG_RECOMMENDED, nullptr},
                              {"friends_apps", TYPE_CATALOG, SUBTYPE_CATALOG_FRIENDS, nullptr},
                              {"widget", TYPE_PROFILE, SUBTYPE_PROFILE_WIDGET, FRIEND},
                              {"guestbook", TYPE_WALL, 0, FRIEND},
                              {"agent", TYPE_EXTERNAL, SUBTYPE_EXTERNAL_MAGENT, nullptr}};
  const rt::Value& launch = Social().initialSNSParams;
  rawType = rt::fromValue<std::string>(launch["referer_type"]);
  Place place{rawType, TYPE_UNKNOWN, 0, "oid"};
  for (const Place& known : PLACES) {
    if (known.name == rawType) place = known;
  }
  type = place.type;
  subtype = place.subtype;
  if (place.owner) setOwnerUserID(rt::fromValue<std::string>(launch[place.owner]));
}

}  // namespace social
