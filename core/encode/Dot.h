#pragma once

#include <string_view>

#include "runtime/Value.h"

namespace core {

// Nested data as one flat map whose keys are paths such as "social.user.id", and back. Path segments of digits address
// list elements; "%__empty__" and "@__empty__" stand for an empty map and an empty list.
struct Dot {
  static constexpr size_t MAX_ARRAY_LEN = 100000;

  // Throws `std::invalid_argument` for a name that holds the separator or is made of digits only.
  static rt::Ref<rt::Map> encode(const rt::Value& data, std::string_view separator = ".");

  // Throws when a key leads into a plain value. A key that has no place in a list, as a name or an index from
  // `MAX_ARRAY_LEN` on, is skipped and logged.
  static rt::Ref<rt::Map> decode(const rt::Value& flat, std::string_view separator = ".");
};

}  // namespace core
