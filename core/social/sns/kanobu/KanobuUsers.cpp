#include "core/social/sns/kanobu/KanobuUsers.h"

#include "core/social/Social.h"
#include "core/social/sns/texts.h"
#include "core/utils/ArrayUtils.h"

namespace social {

void KanobuUsersLoader::assemble() {
  KanobuAPILoader::assemble();
  switch (params_.type) {
    case UsersAPILoaderParams::TYPE_PROFILES:
      return prepareAPI("user/get_multi_by_uids_sid", rt::map({{"uids", core::ArrayUtils::join(params_.ids)}}));
    case UsersAPILoaderParams::TYPE_APPFRIENDS:
      return setAPIRequest("/social/sns/kanobu/get_app_friends", rt::map({{"AUTH", Social().sign}}));
    default:
      return prepareAPI("friends/get_by_sid", rt::map({{"limit", 0}, {"offset", 0}}));
  }
}

std::vector<rt::Value> KanobuUsersLoader::entries() const {
  std::vector<rt::Value> people = itemsUnder(response, "users");
  if (!params_.withInfo) {
    for (rt::Value& person : people) person = person["uid"];
  }
  return Social().users->entriesOf(people, params_.withInfo);
}

rt::Value KanobuUsers::normalizeUser(const rt::Value& record) const {
  return Users::normalizeUser(rt::map({{"id", record["uid"].isEmpty() ? record["id"] : record["uid"]},
                                       {"nickname", record["login"]},
                                       {"photo", record["photo_small"]},
                                       {"photo_medium", record["photo"]},
                                       {"photo_big", record["photo_big"]}}));
}

}  // namespace social
