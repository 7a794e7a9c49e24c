#pragma once

#include <initializer_list>
#include <string>
#include <vector>

#include "runtime/Event.h"

namespace device {

class RemoteNotificationEvent : public rt::Event {
  RT_CLASS(RemoteNotificationEvent, rt::Event)
 public:
  static constexpr const char* TOKEN = "token";
  static constexpr const char* FAILED = "status";
  static constexpr const char* NOTIFICATION = "notification";

  explicit RemoteNotificationEvent(std::string_view type = {}, rt::Value content = {})
      : Event(type), data(std::move(content)) {}

  const rt::Value data;  // the token's text, the notification's map, or the failure's "level" and "code"
};

// The push service of iOS. A computer has none, so subscribing fails, after the call has returned.
class RemoteNotifier : public rt::EventDispatcher {
  RT_CLASS(RemoteNotifier, rt::EventDispatcher)
 public:
  enum class Style : uint8_t { Alert, Badge, Sound };
  void subscribe(std::vector<Style> wanted);
  const std::vector<Style>& styles() const { return styles_; }

 private:
  std::vector<Style> styles_;
};

}  // namespace device
