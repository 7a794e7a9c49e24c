#pragma once

#include <string_view>

namespace core {

// The character that HTML 4.01 gives a name such as "euro"; 0 for any other name.
char16_t entityCharacter(std::string_view name);

}  // namespace core
