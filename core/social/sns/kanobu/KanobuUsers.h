#pragma once

#include "core/social/base/Users.h"
#include "core/social/sns/kanobu/KanobuAPILoader.h"

namespace social {

// The game host knows which friends play; all else the network.
class KanobuUsersLoader : public UsersLoaderOf<KanobuAPILoader> {
  RT_CLASS(KanobuUsersLoader, KanobuAPILoader)
 public:
  using UsersLoaderOf::UsersLoaderOf;

  std::vector<rt::Value> entries() const override;

 protected:
  void assemble() override;
};

// The people of Kanobu.
class KanobuUsers : public Users {
  RT_CLASS(KanobuUsers, Users)
 public:
  KanobuUsers() : Users(&UsersAPILoader::make<KanobuUsersLoader>) {}

  rt::Value normalizeUser(const rt::Value& record) const override;
};

}  // namespace social
