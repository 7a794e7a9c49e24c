#pragma once

#include <string_view>

namespace device {

// Whether a path from outside names a file below its folder and no other way: no "." or ".." among its segments, no
// zero byte.
bool isPlainPath(std::string_view path);

}  // namespace device
