#pragma once

#include "core/social/base/Users.h"
#include "core/social/sns/mobiledevice/MobileDeviceAPILoader.h"

namespace social {

// Knows the profiles that the game host has, but no friends: asking for them fails.
class MobileDeviceUsersLoader : public MobileDeviceAPILoader, public IUsersAPILoader {
  RT_CLASS(MobileDeviceUsersLoader, MobileDeviceAPILoader)
 public:
  explicit MobileDeviceUsersLoader(const UsersAPILoaderParams& params = {})
      : MobileDeviceAPILoader(params.severity, params.retryDelay), params_(params) {}

  std::vector<rt::Value> entries() const override { return profiles(params_.ids); }
  bool hasInfo() const override { return params_.withInfo; }

 protected:
  void assemble() override;

 private:
  UsersAPILoaderParams params_;
};

// The people whom a guest, or a player with an account of his platform, meets.
class MobileDeviceUsers : public Users {
  RT_CLASS(MobileDeviceUsers, Users)
 public:
  MobileDeviceUsers() : Users(&UsersAPILoader::make<MobileDeviceUsersLoader>) {}

  std::optional<std::vector<Dimensions>> photoDimensions() const override { return std::vector<Dimensions>(); }
};

}  // namespace social
