#pragma once

#include <functional>
#include <string>

#include "core/application/ApplicationParams.h"

namespace device {

// What a launch is given, by the program's root object.
struct AirApplicationParams : core::ApplicationParams {
  std::string name;          // "Poker"; names the game host
  std::string installation;  // of a development build, which sets it
  std::function<void()> readyHandler;
  std::string orientation;  // a mode of `AirApplicationOrientation`; empty leaves the screen as it is
  std::string subenv;       // the edition, set by the launch

  // Store links in place of those that the application's id gives.
  std::string customNativeLink_IOS;
  std::string customNativeLink_Android;

  std::string reserveDomainURL;  // a document that names another game domain
};

}  // namespace device
