#pragma once

#include <optional>
#include <string>
#include <string_view>

namespace rt {

std::string pack(std::string_view bytes);
// Nothing for what is no complete zlib stream, or would grow beyond the limit.
std::optional<std::string> unpack(std::string_view packed, size_t limit = 64u << 20);

}  // namespace rt
