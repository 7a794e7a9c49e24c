#include "device/notification/NativeNotification.h"

#include <cmath>

namespace device {

NativeNotification::NativeNotification(const rt::Value& data)
    : alertBody(rt::fromValue<std::string>(data["alertBody"])),
      alertAction(rt::fromValue<std::string>(data["alertAction"])),
      hasAction(data["hasAction"].toBool()),
      fireDate(data["fireDate"].toBool() ? data["fireDate"].toNumber() * 1000 : 0),
      alertLaunchImage(rt::fromValue<std::string>(data["alertLaunchImage"])),
      applicationIconBadgeNumber(data["applicationIconBadgeNumber"].toInt()),
      soundName(rt::fromValue<std::string>(data["soundName"])),
      userInfo(data["userInfo"]) {}

rt::Ref<rt::Map> NativeNotification::export_() const {
  auto data = rt::map();
  auto add = [&](const char* key, const rt::Value& value) {
    if (value.toBool()) data->set(key, value);
  };
  if (hasAction) {
    data->set("hasAction", true);
    data->set("alertAction", alertAction);
  }
  add("alertBody", alertBody);
  add("fireDate", std::round(fireDate / 1000));
  add("alertLaunchImage", alertLaunchImage);
  add("applicationIconBadgeNumber", applicationIconBadgeNumber);
  add("soundName", soundName);
  add("userInfo", userInfo);
  return data;
}

}  // namespace device
