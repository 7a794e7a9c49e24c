#pragma once

#include <string>

#include "runtime/Value.h"

namespace device {

// A local notification.
struct NativeNotification {
  static constexpr const char* DEFAULT_SOUND_NAME = "_default";
  static constexpr int TYPE_BADGE = 1;
  static constexpr int TYPE_SOUND = 2;
  static constexpr int TYPE_ALERT = 4;

  NativeNotification() = default;
  // Takes the fields of the same names; "fireDate" in seconds since 1970.
  explicit NativeNotification(const rt::Value& data);

  // Only what is set.
  rt::Ref<rt::Map> export_() const;

  std::string alertBody;
  std::string alertAction;
  bool hasAction = false;
  double fireDate = 0;  // milliseconds since 1970; 0 is none
  std::string alertLaunchImage;
  int applicationIconBadgeNumber = 0;
  std::string soundName;
  rt::Value userInfo;
};

}  // namespace device
