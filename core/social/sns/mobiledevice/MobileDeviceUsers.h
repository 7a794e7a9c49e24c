#pragma once

#include "core/social/base/Users.h"
#include "core/social/sns/mobiledevice/MobileDeviceAPILoader.h"

namespace social {

// Knows the profiles that the game host has, but no friends: asking for them fails.
class MobileDeviceUsersLoader : public UsersLoaderOf<MobileDeviceAPILoader> {
  RT_CLASS(MobileDeviceUsersLoader, MobileDeviceAPILoader)
 public:
  using UsersLoaderOf::UsersLoaderOf;

  std::vector<rt::Value> entries() const override { return profiles(params_.ids); }

 protected:
  void assemble() override;
};

// The people whom a guest, or a player with an account of his platform, meets.
class MobileDeviceUsers : public Users {
  RT_CLASS(MobileDeviceUsers, Users)
 public:
  MobileDeviceUsers() : Users(&UsersAPILoader::make<MobileDeviceUsersLoader>) {}

  std::optional<std::vector<Dimensions>> photoDimensions() const override { return std::vector<Dimensions>(); }
};

}  // namespace social
