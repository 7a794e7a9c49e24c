#include "core/social/xclient/SocialXClient.h"

#include <stdexcept>

#include "core/application/ApplicationInitializer.h"
#include "core/social/Social.h"

using core::ApplicationInitializer;

namespace social {

namespace {

class Shared : public rt::Object {
 public:
  static Shared& get() {
    static auto* shared = new rt::Ref<Shared>(rt::make<Shared>());
    return **shared;
  }

  rt::Ref<core::XParams> params = rt::make<core::XParams>();
  bool isMainAnnounced = false;

 private:
  void assemble() override {
    ApplicationInitializer::addEventListener(ApplicationInitializer::DESTROY, {this, &Shared::forget});
  }
  void forget() {
    params = rt::make<core::XParams>();
    isMainAnnounced = false;
  }
};

}  // namespace

core::XParams& SocialXClient::globalParams() { return *Shared::get().params; }

void SocialXClient::open(const rt::Ref<core::XServerBackend>& backend) {
  SNS& social = Social();
  if (!social.inited) {
    throw std::logic_error("SocialXClient.open: cannot create XClient connections until Social initialize");
  }
  if (server == MAIN_SERVER && !std::exchange(Shared::get().isMainAnnounced, true)) {
    social.event(SNS::SYS_XCLIENT_MAIN_CREATED, this);
  }
  core::XParams& shared = globalParams();
  shared.connectAuth = social.sign;
  if (!shared.selectBackendQuery) shared.selectBackendQuery = rt::map();
  shared.selectBackendQuery->set("uid", social.myself->id());
  rt::Map& extra = *shared.connectExtra;
  extra.set("environment", social.device->environment);
  extra.set("env", social.device->environment);
  if (!social.device->subenvironment.empty()) extra.set("subenv", social.device->subenvironment);
  if (const auto& version = ApplicationInitializer::version()) extra.set("version", version->toString());
  shared.clientClass = params->clientClass ? nullptr : &SocialClient::classOf();
  setParams(shared);
  XClient::open(backend);
}

}  // namespace social
