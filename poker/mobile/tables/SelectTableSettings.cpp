#include "poker/mobile/tables/SelectTableSettings.h"

#include <algorithm>

#include "poker/data/table/TablePrototypeType.h"

namespace poker {

void SelectTableSettings::setTypes(uint32_t bits) {
  common = bits & TablePrototypeType::COMMON;
  fast = bits & TablePrototypeType::FAST;
  flip = bits & TablePrototypeType::FLIP;
}

int32_t SelectTableSettings::tableProtoType() const {
  if (common) return TablePrototypeType::COMMON;
  if (flip) return TablePrototypeType::FLIP;
  return fast ? TablePrototypeType::FAST : 0;
}

void SelectTableSettings::setSeatbyNumber(int32_t seats, bool isWanted) {
  const auto* found = std::ranges::find(SEATS, seats);
  if (found != std::end(SEATS)) said_[found - SEATS] = isWanted;
}

bool SelectTableSettings::wants(int32_t seats) const {
  const std::optional<bool>& said = said_[std::ranges::find(SEATS, seats) - SEATS];
  return said.value_or(maxPlayers == 0 || maxPlayers == seats);
}

}  // namespace poker
