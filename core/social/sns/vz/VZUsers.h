#pragma once

#include "core/social/opensocial/OpenSocialUsers.h"

namespace social {

// The container knows no profiles of the pupils' network.
class VZUsersLoader : public OpenSocialUsersLoader {
  RT_CLASS(VZUsersLoader, OpenSocialUsersLoader)
 public:
  explicit VZUsersLoader(const UsersAPILoaderParams& params = {});
};

// The people of the VZ networks.
class VZUsers : public OpenSocialUsers {
  RT_CLASS(VZUsers, OpenSocialUsers)
 public:
  VZUsers() : OpenSocialUsers(&UsersAPILoader::make<VZUsersLoader>) {}

  std::optional<std::vector<Dimensions>> photoDimensions() const override {
    return std::vector<Dimensions>{{50, 50}, {100, 100}, {200, 254}};
  }
};

}  // namespace social
