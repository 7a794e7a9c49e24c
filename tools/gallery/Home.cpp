#include "tools/gallery/Home.h"

#include "core/application/ApplicationInitializer.h"
#include "core/loader/RevisionControl.h"
#include "core/social/SNS.h"
#include "core/utils/Platform.h"
#include "host/Past.h"
#include "poker/data/UniverseData.h"
#include "poker/data/user/UserCollectionData.h"
#include "runtime/files/File.h"
#include "runtime/stage/Stage.h"

namespace gallery {

using core::ApplicationInitializer;

void Home::assemble() {
  host.web.folder = rt::File::package().path();
  host::givePast(player);
  furnish_(*this);

  gallery_.window().stage()->addChild(root_);
  ApplicationInitializer::init({.appinfo = rt::map({{"host", host.web.address()},
                                                    {"now", host::Calendar::now()},
                                                    {"social.provider", "MobileDevice"},
                                                    {"social.app.name", "poker"},
                                                    {"social.device.env", "Android"},
                                                    {"social.AUTH", player.credential},
                                                    {"social.user.id", player.id},
                                                    {"social.user.name", player.name}}),
                                .rootVisual = root_.get(),
                                .version = "1.0.0",
                                .l10n = {.locale = gallery_.locale}});
  rt::Loop& loop = rt::Loop::get();
  loop.until([] { return ApplicationInitializer::revisionControl()->loaded(); });
  bool isReady = false;
  social::SNS::init([&isReady] { isReady = true; });
  loop.until([&isReady] { return isReady; });

  service = rt::make<poker::Service>();
  core::In(host.web.ask(player, "/social/start"))
      .note("$config")
      .note("$extparams", core::Platform::extparams())
      .read(*service->universe());
}

Home::~Home() {
  if (service) service->destroy();
}

rt::Ref<poker::PokerUser> Home::userOf(const host::Player& somebody) const {
  return service->universe()->people()->createUser(somebody.user());
}

void Home::answer() const {
  constexpr int CALM = 20;  // turns in which nothing has happened
  constexpr double LONGEST_TURN = 2;
  for (int calm = 0; calm < CALM;) calm = rt::Loop::get().turn(LONGEST_TURN) ? 0 : calm + 1;
}

}  // namespace gallery
