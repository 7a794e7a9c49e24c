#include "core/social/sns/plinga/PlingaUsers.h"

#include "core/social/Social.h"
#include "core/social/sns/mobiledevice/MobileDeviceUsers.h"
#include "core/social/sns/plinga/PlingaJSAPI.h"
#include "core/social/sns/texts.h"

namespace social {

// ---- Loading

void PlingaUsersLoader::load(const rt::Value&, const rt::Value&) {
  auto& page = dynamic_cast<PlingaJSAPI&>(*Social().extapi);
  if (!page.supported) return completeLost();
  const PlingaJSAPI::Loaded callback = [self = rt::Ref(this)](const rt::Value& reply) { self->onJSAPIResponse(reply); };
  if (params_.type == UsersAPILoaderParams::TYPE_PROFILES) return page.getUsers(params_.ids, callback);
  page.getFriends(callback);
}

std::vector<rt::Value> PlingaUsersLoader::entries() const {
  std::vector<rt::Value> people = itemsOf(response);
  if (!params_.withInfo) {
    for (rt::Value& person : people) person = person["uid"];
  }
  return Social().users->entriesOf(people, params_.withInfo);
}

// ---- Users

rt::Ref<UsersLoader> PlingaUsers::getUsers(const std::vector<std::string>& ids) {
  return rt::make<UsersLoader>(UsersAPILoaderParams{.ids = ids}, &UsersAPILoader::make<MobileDeviceUsersLoader>);
}

rt::Value PlingaUsers::normalizeUser(const rt::Value& person) const {
  return Users::normalizeUser(
      rt::map({{"id", person["uid"]},
               {"firstname", person["firstname"]},
               {"lastname", person["lastname"]},
               {"nickname", person["nick"]},
               {"photo", person["thumbnailurl"]},
               {"sex", sexIn(person["gender"], "1")},
               {"online", person["is_online"].toBool()},
               {"birthday", birthdayIn(rt::fromValue<std::string>(person["birthday"]), ".", "dmy")}}));
}

}  // namespace social
