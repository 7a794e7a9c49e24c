#pragma once

#include <functional>

#include "runtime/Value.h"

namespace social {

// What both bridges to Facebook can: open one of its dialogs.
class IFacebookExtAPI {
 public:
  using Answer = std::function<void(const rt::Value& result)>;  // nothing when the player cancelled
  virtual void ui(const rt::Value& params, const Answer& callback = nullptr) = 0;

 protected:
  ~IFacebookExtAPI() = default;
};

}  // namespace social
