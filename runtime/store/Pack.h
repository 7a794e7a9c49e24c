#pragma once

#include <optional>
#include <string>
#include <string_view>

#include "runtime/Value.h"

namespace rt {

// Values as bytes and back, with their types: `Date`s and `Bytes` among them. Functions and other objects are left out
// of maps and null in lists. What is nested deeper than a hundred levels, a map that holds itself among it, can't be
// packed; nor can a damaged text be unpacked.
std::optional<std::string> packValue(const Value& value);
std::optional<Value> unpackValue(std::string_view bytes);

}  // namespace rt
