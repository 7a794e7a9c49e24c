#include "poker/data/minigame/ScratchersTypes.h"

#include <algorithm>

#include "runtime/Utf.h"

namespace poker {

int32_t ScratchersTicketType::toNumber(std::string_view type) {
  constexpr auto TYPES = allTypes();
  const auto found = std::ranges::find(TYPES, type);
  return found == TYPES.end() ? 0 : static_cast<int32_t>(found - TYPES.begin());
}

std::string ScratchersTicketType::fromNumber(int32_t number) {
  constexpr auto TYPES = allTypes();
  return number >= 0 && number < std::ssize(TYPES) ? TYPES[static_cast<size_t>(number)] : "";
}

int32_t ScratchersMode::fromString(std::string_view name) {
  const std::string lower = rt::lowerCase(name);
  return lower == "long" ? LONG : lower == "fourfold" ? FOURFOLD : SHORT;
}

}  // namespace poker
