#include "core/social/sns/fotostrana/FotoStranaUsers.h"

#include "core/application/Settings.h"
#include "core/social/Social.h"
#include "core/social/loader/completeWithProfiles.h"
#include "core/social/sns/texts.h"
#include "core/utils/ArrayUtils.h"
#include "core/utils/Hash.h"

namespace social {

namespace {

constexpr const char* USER_FIELDS =
    "user_name,user_lastname,user_link,sex,photo_small,photo_97,photo_192,photo_big,birthday";
constexpr size_t USERS_CHUNK_LIMIT = 1000;
constexpr size_t FRIENDS_CHUNK_LIMIT = 200;
constexpr size_t APPFRIENDS_CHUNK_LIMIT = 500;

}  // namespace

// ---- Loading

void FotoStranaUsersLoader::assemble() {
  FotoStranaAPILoader::assemble();
  if (params_.type == UsersAPILoaderParams::TYPE_PROFILES) {
    auto ask = [this](const APILoaderChunked::Chunk& chunk) {
      callAPI("User.getProfiles",
              rt::map({{"userIds", core::ArrayUtils::join(chunk.values)}, {"fields", USER_FIELDS}}));
    };
    return chunkedLoad(std::make_unique<APILoaderChunked>(
        ask, [](const rt::Value& byID) { return core::Hash::values(byID); }, USERS_CHUNK_LIMIT, params_.ids));
  }
  if (needsProfiles()) return;
  const bool isForPlayers = params_.type == UsersAPILoaderParams::TYPE_APPFRIENDS;
  const size_t size = isForPlayers ? APPFRIENDS_CHUNK_LIMIT : FRIENDS_CHUNK_LIMIT;
  auto ask = [this, isForPlayers, size](const APILoaderChunked::Chunk& chunk) {
    auto fields = rt::map({{"limit", size}});
    if (chunk.offset > 0) fields->set("page", chunk.offset / size + 1);
    callAPI(isForPlayers ? "User.getAppFriends" : "User.getFriends", fields);
  };
  chunkedLoad(std::make_unique<APILoaderChunked>(ask, itemsOf, size, static_cast<size_t>(params_.limit)));
}

void FotoStranaUsersLoader::start() {
  if (!needsProfiles()) return FotoStranaAPILoader::start();
  UsersAPILoaderParams plain = params_;
  plain.withInfo = false;
  auto friends = rt::make<FotoStranaUsersLoader>(plain);
  friends->onEnd([self = rt::Ref<FotoStranaUsersLoader>(this), it = friends.get()] {
    if (!it->loaded()) return self->completeLost();
    std::vector<std::string> ids;
    for (const rt::Value& one : it->entries()) ids.push_back(one.toText());
    if (ids.empty()) return self->completeFromAPILoader(*it);
    if (it->error()) self->setError(*it->error());
    completeWithProfiles(*self, ids, self->users_);
  });
  friends->start();
}

std::vector<rt::Value> FotoStranaUsersLoader::entries() const {
  return users_ ? *users_ : Social().users->entriesOf(itemsOf(response), params_.withInfo);
}

// ---- Users

std::string FotoStranaUsers::profileURL(const User& user) const {
  const std::string& pages = core::Settings::fotoStranaPages;
  return pages.empty() ? "" : core::Settings::addressOf("", pages) + "/user/" + user.id();
}

rt::Value FotoStranaUsers::normalizeUser(const rt::Value& record) const {
  return Users::normalizeUser(
      rt::map({{"id", record["user_id"]},
               {"name", record["user_name"]},
               {"lastname", record["user_lastname"]},
               {"sex", record["sex"].toText() == "m" ? User::SEX_MALE : User::SEX_FEMALE},
               {"birthday", birthdayIn(rt::fromValue<std::string>(record["birthday"]), "-", "ymd")},
               {"photo", record["photo_small"]},
               {"photo_medium", record["photo_97"]},
               {"photo_big", record["photo_192"]}}));
}

}  // namespace social
