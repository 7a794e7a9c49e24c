#pragma once

#include <string>

#include "core/loader/UniLoader.h"

namespace device {

// The token under which the push service knows this device. The game host keeps it, too.
class PushToken : public rt::Object {
  RT_CLASS(PushToken, rt::Object)
 public:
  // For a request that takes it along; Android says it anew each time.
  const std::string& refreshed();
  void set(const std::string& token) { token_ = token; }
  // To the game host, unless that has it already.
  void send();
  void destroy();

 private:
  std::string token_;
  rt::Ref<core::UniLoader> loader_;
};

}  // namespace device
