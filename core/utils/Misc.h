#pragma once

#include "runtime/Class.h"

namespace core {

struct Misc {
  Misc() = delete;

  // Hand a user, or the data that one is read from, to the check that a class registered as "conn" makes. Without one
  // the first call is reported.
  static void validateUser(const rt::Ref<rt::Object>& user);
  static void validateConnection(const rt::Value& data);

  // Texts that read as numbers become numbers; in a list every element that has a number does, in place. Maps stay.
  static rt::Value numberizeValues(const rt::Value& value);
};

}  // namespace core
