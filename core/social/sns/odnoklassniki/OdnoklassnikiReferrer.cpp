#include "core/social/sns/odnoklassniki/OdnoklassnikiReferrer.h"

#include "core/social/Social.h"

namespace social {

OdnoklassnikiReferrer::OdnoklassnikiReferrer() {
  struct Place {
    std::string_view name;
    Type type;
    int subtype;
    bool hasOwner;
  };
  constexpr Place PLACES[] = {{"direct", TYPE_EXTERNAL, 0, false},
                              {"catalog", TYPE_CATALOG, SUBTYPE_CATALOG_DEFAULT, false},
                              {"banner", TYPE_CATALOG, SUBTYPE_CATALOG_RECOMMENDED, false},
                              {"friend_invitation", TYPE_INVITATION, 0, true},
                              {"passive_friend_invitation", TYPE_INVITATION, 0, true},
                              {"friend_feed", TYPE_STREAM, 0, true}};
  const rt::Value& launch = Social().initialSNSParams;
  if (!launch["refplace"].isEmpty()) rawType = launch["refplace"].toText();
  for (const Place& place : PLACES) {
    if (place.name != rawType) continue;
    type = place.type;
    subtype = place.subtype;
    if (place.hasOwner) setOwnerUserID(rt::fromValue<std::string>(launch["referer"]));
  }
  core::log("OdnoklassnikiReferrer customArgs: " + launch["custom_args"].toText());
}

}  // namespace social
