#pragma once

#include <string>

#include "runtime/Event.h"

namespace device {

// A push token or the failure to get one, from the application's dispatcher, or a notification that the player has
// tapped, from the notifier.
class NativeNotificationEvent : public rt::Event {
  RT_CLASS(NativeNotificationEvent, rt::Event)
 public:
  static constexpr const char* REMOTE_TOKEN = "NativeNotificationEvent.REMOTE_TOKEN";
  static constexpr const char* REMOTE_TOKEN_FAILED = "NativeNotificationEvent.REMOTE_TOKEN_FAILED";
  static constexpr const char* NOTIFICATION = "NativeNotificationEvent.NOTIFICATION";

  explicit NativeNotificationEvent(std::string_view type = {}, std::string token = {}, rt::Value data = {})
      : Event(type), remoteToken(std::move(token)), payload(std::move(data)) {}

  const std::string remoteToken;
  const rt::Value payload;
};

}  // namespace device
