#pragma once

#include "device/application/AirEvent.h"

namespace device {

// What login providers and the login core tell.
class ZirizuVizEvent : public AirEvent {
  RT_CLASS(ZirizuVizEvent, AirEvent)
 public:
  explicit ZirizuVizEvent(std::string_view type = {}, std::string why = {}) : AirEvent(type), reason(std::move(why)) {}

  std::string reason;  // of a failure

  // A notice for the player.
  bool shouldNotifyUser = false;
  std::string userTitle;
  std::string userMessage;
};

}  // namespace device
