#pragma once

#include <string>
#include <string_view>

#include "runtime/Value.h"

// JSON into values and back.
namespace rt {

struct JsonResult {
  Value value;
  std::string error;  // empty when the text was read to its end

  explicit operator bool() const noexcept { return error.empty(); }
};

// Texts that are longer or nested deeper than the limits are refused. Broken UTF-8 and unpaired surrogates become
// U+FFFD; of equal keys the last one counts. A number beyond the greatest one becomes that.
struct JsonLimits {
  size_t bytes = 64u << 20;
  int depth = 512;
};
JsonResult readJson(std::string_view text, JsonLimits limits = {});

// What JSON can't say is left out of maps and null in lists: nothing, functions, classes, objects. So are numbers that
// aren't finite, a list or map inside itself, and whatever lies deeper than 512.
std::string writeJson(const Value& value);

}  // namespace rt
