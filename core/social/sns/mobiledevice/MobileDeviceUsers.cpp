#include "core/social/sns/mobiledevice/MobileDeviceUsers.h"

namespace social {

void MobileDeviceUsersLoader::assemble() {
  MobileDeviceAPILoader::assemble();
  if (params_.type == UsersAPILoaderParams::TYPE_PROFILES) prepareProfiles(params_.ids);
}

}  // namespace social
