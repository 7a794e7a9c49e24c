#include "core/social/loader/completeWithProfiles.h"

#include "core/social/Social.h"
#include "core/social/base/Users.h"

namespace social {

void completeWithProfiles(APILoader& loader, const std::vector<std::string>& ids,
                          std::optional<std::vector<rt::Value>>& users) {
  rt::Ref<UsersLoader> profiles = Social().users->getUsers(ids);
  rt::Ref<APILoader> owner(&loader);
  profiles->addEventListener(rt::Event::COMPLETE, rt::function([owner, &users, found = profiles.get()](auto) {
                               users = found->users();
                               std::optional<APILoaderError> error = found->error();
                               if (owner->error()) error = *owner->error();
                               owner->completeCustomResponse(owner->response, error);
                               return rt::Value();
                             }));
  profiles->addEventListener(core::UniLoader::LOAD_FAILED, rt::function([owner](auto) {
                               owner->completeLost();
                               return rt::Value();
                             }));
  profiles->start();
}

}  // namespace social
