#include "core/social/sns/vkontakte/VkontaktePrivileges.h"

#include "core/social/Social.h"
#include "core/social/sns/vkontakte/IVkontakteExtAPI.h"
#include "core/utils/ArrayUtils.h"

namespace social {

namespace {

struct Permission {
  const char* name;
  int32_t bit;
};
constexpr Permission PERMISSIONS[] = {{Privileges::NOTIFICATIONS, 1 << 0}, {Privileges::FRIENDS, 1 << 1},
                                      {Privileges::PHOTOS, 1 << 2},        {Privileges::AUDIO, 1 << 3},
                                      {Privileges::OFFERS, 1 << 5},        {Privileges::QUESTIONS, 1 << 6},
                                      {Privileges::WIKI, 1 << 7},          {Privileges::SHORTCUT, 1 << 8},
                                      {Privileges::WALL, 1 << 9},          {Privileges::GROUPS, 1 << 18}};

}  // namespace

void VkontaktePrivileges::assemble() {
  Privileges::assemble();
  Social().extapi->listen(IVkontakteExtAPI::SETTINGS_CHANGED, this, &VkontaktePrivileges::onChange);
}

int32_t VkontaktePrivileges::bitOf(std::string_view name) {
  for (const auto& [known, bit] : PERMISSIONS) {
    if (known == name) return bit;
  }
  return 0;
}

void VkontaktePrivileges::showBox(const std::vector<std::string>& names) {
  core::log(toString() + ".showBox(" + core::ArrayUtils::join(names) + ")");
  if (!Social().extapi->supported) {
    Social().event(DIALOG_CLOSED);
    return;
  }
  int32_t wanted = 0;
  for (const std::string& name : names) wanted |= bitOf(name);
  Social().event(SNS::ANY_OVERLAY_DIALOG_OPENED);
  dynamic_cast<IVkontakteExtAPI&>(*Social().extapi).callMethod("showSettingsBox", {wanted});
}

void VkontaktePrivileges::onChange(ExtAPIEvent& event) {
  int32_t present = event.data.toInt();
  auto changes = rt::map();
  for (const auto& [name, bit] : PERMISSIONS) {
    if (((mask_ ^ present) & bit) != 0) changes->set(name, (present & bit) != 0);
  }
  mask_ = present;
  Social().event(CHANGED, changes);
}

}  // namespace social
