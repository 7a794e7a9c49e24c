#pragma once

#include <string_view>

namespace core {

struct Direction {
  Direction() = delete;

  static constexpr std::string_view HORIZONTAL = "horizontal";
  static constexpr std::string_view VERTICAL = "vertical";
};

}  // namespace core
