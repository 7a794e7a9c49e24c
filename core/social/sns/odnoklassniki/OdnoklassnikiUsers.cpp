#include "core/social/sns/odnoklassniki/OdnoklassnikiUsers.h"

#include "core/social/Social.h"
#include "core/social/loader/completeWithProfiles.h"
#include "core/social/sns/texts.h"
#include "core/utils/ArrayUtils.h"

namespace social {

namespace {

using Params = UsersAPILoaderParams;

constexpr const char* USER_FIELDS = "uid,first_name,last_name,name,gender,pic_1,pic_2,pic_3,pic_4,url_profile,birthday";
constexpr size_t PROFILES_AT_ONCE = 100;

}  // namespace

void OdnoklassnikiUsersLoader::assemble() {
  OdnoklassnikiAPILoader::assemble();
  if (params_.type == Params::TYPE_PROFILES) {
    auto ask = [this](const APILoaderChunked::Chunk& chunk) {
      callAPI("users.getInfo", rt::map({{"uids", core::ArrayUtils::join(chunk.values)}, {"fields", USER_FIELDS}}));
    };
    return chunkedLoad(std::make_unique<APILoaderChunked>(ask, itemsOf, PROFILES_AT_ONCE, params_.ids));
  }
  prepareAPI(params_.type == Params::TYPE_INVITABLE_FRIENDS ? "users.getInvitableFriends"
             : params_.type == Params::TYPE_APPFRIENDS      ? "friends.getAppUsers"
                                                            : "friends.get");
}

bool OdnoklassnikiUsersLoader::handleResponse(const rt::Value& data) {
  OdnoklassnikiAPILoader::handleResponse(data);
  if (error() || params_.type == Params::TYPE_PROFILES) return true;
  if (params_.type == Params::TYPE_INVITABLE_FRIENDS) {
    auto ids = rt::list();
    for (const rt::Value& friendly : itemsOf(data["users"])) {
      if (friendly["selectable"].toBool()) ids->items.push_back(friendly["uid"]);
    }
    response = ids;
    return true;
  }
  if (!response.list()) response = data["uids"];
  std::vector<std::string> ids;
  for (const rt::Value& one : itemsOf(response)) ids.push_back(one.toText());
  if (!params_.withInfo || ids.empty()) return true;
  completeWithProfiles(*this, ids, users_);
  return false;
}

std::vector<rt::Value> OdnoklassnikiUsersLoader::entries() const {
  if (users_) return *users_;
  return Social().users->entriesOf(itemsOf(response), params_.withInfo);
}

rt::Ref<UsersLoader> OdnoklassnikiUsers::getInvitableFriends(int, int) {
  return loaderFor({.type = Params::TYPE_INVITABLE_FRIENDS});
}

rt::Value OdnoklassnikiUsers::normalizeUser(const rt::Value& record) const {
  std::string gender = rt::fromValue<std::string>(record["gender"]);
  return Users::normalizeUser(
      rt::map({{"id", record["uid"]},
               {"name", record["name"]},
               {"firstname", record["first_name"]},
               {"lastname", record["last_name"]},
               {"photo", record["pic_1"]},
               {"photo_medium", record["pic_2"]},
               {"photo_big", record["pic_3"]},
               {"profile_url", record["url_profile"]},
               {"sex", gender.empty()     ? User::SEX_UNKNOWN
                       : gender == "male" ? User::SEX_MALE
                                          : User::SEX_FEMALE},
               {"birthday", birthdayIn(rt::fromValue<std::string>(record["birthday"]), "-", "ymd")}}));
}

}  // namespace social
