#pragma once

#include <string>

#include "runtime/Value.h"

namespace social {

// The web page that hosts the game, where one does. The browser's launcher sets it.
//
// The page's own script offers "social._makeReady", which hears that the social layer is ready,
// "social.navigateTopURL" and, for OpenSocial networks, "social.opensocial.callMethod", which passes a call on to the
// container. "fl.__makeReady", "fl.__addClasses" and "fl.__callFunc" belong to the `FlashGateway`. What the scripts of
// networks and shops offer is written in their bridges (`JSAPI`) and gateways. All of them reach the client as the
// page's element "client", by the callbacks that it has added.
class IHostPage {
 public:
  // Runs the page's function of that name, or one that is given as its text, and hands back its result.
  virtual rt::Value call(const std::string& function, rt::Arguments arguments) = 0;
  // Offers a function to the page; null takes it back.
  virtual void addCallback(const std::string& name, const rt::Ref<rt::Function>& function) = 0;
  virtual void leaveFullScreen() = 0;
  virtual void passErrors() = 0;  // from now on what fails in a callback reaches the page's script, for developers

  rt::Ref<rt::Object> gateway;  // what the page knows of the game's objects (`FlashGateway`)

  static inline IHostPage* current = nullptr;

 protected:
  ~IHostPage() = default;
};

}  // namespace social
