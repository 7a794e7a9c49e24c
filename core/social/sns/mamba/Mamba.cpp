#include "core/social/sns/mamba/Mamba.h"

#include "core/social/base/Privileges.h"
#include "core/social/base/Referrer.h"
#include "core/social/photo/Photos.h"
#include "core/social/sns/mamba/MambaJSAPI.h"
#include "core/social/sns/mamba/MambaPayment.h"
#include "core/social/sns/mamba/MambaPhotoLoader.h"
#include "core/social/sns/mamba/MambaUsers.h"
#include "core/social/sns/mamba/MambaViral.h"

namespace social {

namespace {

constexpr double KEEP_ALIVE = 2 * 3600 * 1000;

}  // namespace

void Mamba::assemble() {
  SNS::assemble();
  auto launch = [this](const char* key) { return rt::fromValue<std::string>(initialSNSParams[key]); };
  sessionKey = launch("sid");
  partnerURL = launch("partner_url");
  feature->stream = feature->friendRequest = feature->dating = true;

  extapi = ExtAPI::createExtAPI<MambaJSAPI>();
  referrer = rt::make<Referrer>();
  referrer->setOwnerUserID(launch("fav_id"));
  privileges = rt::make<Privileges>();
  users = rt::make<MambaUsers>();
  viral = rt::make<MambaViral>();
  if (!hasShop) payment = rt::make<MambaPayment>();
  photos = rt::make<Photos>(&MambaPhotoLoader::classOf(), PhotosAbilities{.canGetAlbums = true, .canGetPhotos = true});
  alive_ = rt::make<rt::Timer>(KEEP_ALIVE);
  alive_->listen(rt::Timer::TIMER, this, &Mamba::keepAlive);
  alive_->start();
  async->done(INIT_ASYNC_SOCIAL);
}

void Mamba::keepAlive() { rt::make<MambaAPILoader>()->callAPI("anketa.isAppUser", rt::map({{"oids", myself->id()}})); }

void Mamba::destroy() {
  if (alive_) alive_->stop();
  SNS::destroy();
}

}  // namespace social
