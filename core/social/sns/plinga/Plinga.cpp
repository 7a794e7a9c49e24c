#include "core/social/sns/plinga/Plinga.h"

#include "core/crypt/MD5.h"
#include "core/encode/AnyJSON.h"
#include "core/encode/Base64.h"
#include "core/social/base/Privileges.h"
#include "core/social/base/Referrer.h"
#include "core/social/sns/plinga/PlingaJSAPI.h"
#include "core/social/sns/plinga/PlingaPayment.h"
#include "core/social/sns/plinga/PlingaUsers.h"
#include "core/social/sns/plinga/PlingaViral.h"
#include "core/utils/Hash.h"

namespace social {

void Plinga::assemble() {
  SNS::assemble();
  feature->onlyAppFriends = feature->wall = feature->friendRequest = true;
  extapi = ExtAPI::createExtAPI<PlingaJSAPI>();
  referrer = rt::make<Referrer>();
  privileges = rt::make<Privileges>();
  users = rt::make<PlingaUsers>();
  viral = rt::make<PlingaViral>();
  if (!hasShop) payment = rt::make<PlingaPayment>();
}

void Plinga::setup() {
  SNS::setup();
  listen(SYS_STARTED, this, &Plinga::onGreeted);
  dynamic_cast<PlingaJSAPI&>(*extapi).getOwner(
      [self = rt::Ref(this)](const rt::Value& person) { self->onOwner(person); });
}

void Plinga::onOwner(const rt::Value& person) {
  if (!person["uid"].isEmpty()) myself->setData(users->normalizeUser(person));
  async->done(INIT_ASYNC_SOCIAL);
}

void Plinga::start(const rt::Value& fields) {
  if (!sendUserOnStart_ || myself->name().empty()) return SNS::start(fields);
  SNS::start(core::Hash::merged(fields, rt::map({{"user", exportMyself()}})));
}

std::string Plinga::exportMyself() const {
  const std::string photo = myself->photo();
  const std::string checked = myself->name() + (photo.empty() ? "null" : photo) + std::to_string(myself->sex()) +
                              std::to_string(myself->birthday);
  return core::Base64::encode(core::AnyJSON::encode(rt::map({{"name", myself->name()},
                                                             {"photo", photo},
                                                             {"sex", myself->sex()},
                                                             {"birthday", myself->birthday},
                                                             {"check", core::MD5::encrypt(checked)}})));
}

}  // namespace social
