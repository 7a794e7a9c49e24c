#include "core/social/sns/naszaklasa/NaszaKlasa.h"

#include "core/social/loader/Cache.h"
#include "core/social/opensocial/OpenSocialPayment.h"
#include "core/social/sns/naszaklasa/ExtraTasks.h"
#include "core/social/sns/naszaklasa/NaszaKlasaViral.h"
#include "core/social/xclient/SocialXClient.h"
#include "core/utils/Hash.h"

using core::Console;

namespace social {

void NaszaKlasa::assemble() {
  Console::ENABLED = false;
  Console::privacyPolicy = [](rt::Map& report) { report.erase("username"); };
  OpenSocial::assemble();
  feature->stream = feature->friendRequest = feature->groups = feature->onlyAppFriends = true;
  feature->hasPublishRefdata = false;
  Cache::setCacheTime(Cache::TYPE_USER, 7200);
  loaders_ = rt::make<JSONLoaderManager>();
  rt::make<ExtraTasks>();
}

std::vector<std::string> NaszaKlasa::asyncTasks() const {
  std::vector<std::string> tasks = OpenSocial::asyncTasks();
  tasks.emplace_back(INIT_EXTRA_TASKS);
  return tasks;
}

rt::Ref<Viral> NaszaKlasa::makeViral() { return rt::make<NaszaKlasaViral>(); }

rt::Ref<Payment> NaszaKlasa::makePayment() {
  auto shop = rt::make<OpenSocialPayment>(1490);
  shop->setDefaultCurrency(rt::make<PaymentCurrency>("€врогубка", 1, false));
  return shop;
}

void NaszaKlasa::nkSetXClientExtra(const rt::Value& fields) {
  core::Hash::merge(SocialXClient::globalParams().connectExtra, {fields});
}

void NaszaKlasa::destroy() {
  if (loaders_) loaders_->destroy();
  OpenSocial::destroy();
  Console::ENABLED = true;
  Console::privacyPolicy = nullptr;
}

}  // namespace social
