#include "device/loader/LocalPath.h"

#include "runtime/Text.h"

namespace device {

bool isPlainPath(std::string_view path) {
  if (path.find('\0') != std::string_view::npos) return false;
  while (!path.empty()) {
    std::string_view segment = rt::cutPart(path, '/');
    if (segment == "." || segment == "..") return false;
  }
  return true;
}

}  // namespace device
