#include "core/social/sns/vz/VZUsers.h"

#include "core/application/Settings.h"

namespace social {

VZUsersLoader::VZUsersLoader(const UsersAPILoaderParams& params) : OpenSocialUsersLoader(params) {
  const std::string& pupils = core::Settings::vzPupils;
  if (pupils.empty()) return;
  std::erase_if(params_.ids, [&pupils](const std::string& one) { return one.starts_with(pupils); });
}

}  // namespace social
