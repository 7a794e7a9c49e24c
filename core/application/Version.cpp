#include "core/application/Version.h"

#include "runtime/Number.h"

namespace core {

Version::Version(std::string_view text) {
  for (int32_t* number : {&major_, &minor_, &revision_}) {
    size_t point = text.find('.');
    *number = rt::toInt32(rt::textNumber(text.substr(0, point)));
    if (point == std::string_view::npos) return;
    text.remove_prefix(point + 1);
  }
}

std::string Version::toString() const {
  return std::to_string(major_) + "." + std::to_string(minor_) + "." + std::to_string(revision_);
}

}  // namespace core
