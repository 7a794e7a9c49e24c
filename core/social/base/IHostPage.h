#pragma once

#include <string>

#include "runtime/Value.h"

namespace social {

// The web page that hosts the game, where one does. The browser's launcher sets it.
class IHostPage {
 public:
  // Runs the page's function of that name, or one that is given as its text, and hands back its result.
  virtual rt::Value call(const std::string& function, rt::Arguments arguments) = 0;
  // Offers a function to the page; null takes it back.
  virtual void addCallback(const std::string& name, const rt::Ref<rt::Function>& function) = 0;
  virtual void leaveFullScreen() = 0;

  static inline IHostPage* current = nullptr;

 protected:
  ~IHostPage() = default;
};

}  // namespace social
