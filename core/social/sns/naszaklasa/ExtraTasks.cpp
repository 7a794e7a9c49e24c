#include "core/social/sns/naszaklasa/ExtraTasks.h"

#include "core/social/Social.h"
#include "core/social/base/Users.h"
#include "core/social/sns/naszaklasa/NaszaKlasa.h"
#include "core/utils/Misc.h"

namespace social {

void ExtraTasks::assemble() {
  const rt::Ref<UsersLoader> profile = Social().users->getUsers({Social().myself->id()});
  profile->addEventListener(rt::Event::COMPLETE, rt::function([self = rt::Ref(this), it = profile.get()](auto) {
                              self->finish(it->users().empty() ? rt::Value() : it->users().front(),
                                           ".onMyUserLoaded(); USER == NULL!");
                              return rt::Value();
                            }));
  profile->addEventListener(core::UniLoader::LOAD_FAILED, rt::function([self = rt::Ref(this)](auto) {
                              self->finish({}, ".onMyUserError();");
                              return rt::Value();
                            }));
  profile->start();
}

void ExtraTasks::finish(const rt::Value& user, const char* problem) {
  if (user.isEmpty()) {
    const std::string line(30, '!');
    core::log(line);
    core::log(line);
    core::Console::catchError(toString() + problem);
  } else {
    core::Misc::validateUser(rt::Ref(user.object()));
  }
  Social().async->done(NaszaKlasa::INIT_EXTRA_TASKS);
}

}  // namespace social
