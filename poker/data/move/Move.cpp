#include "poker/data/move/Move.h"

#include <algorithm>
#include <iterator>

#include "core/l10n/L10N.h"

namespace poker {

Move::Names Move::decode(uint32_t bits) {
  Names names;
  for (const char* name : moves) {
    if (bits & encode(name)) names.insert(name);
  }
  return names;
}

std::string Move::decodeSinge(uint32_t bits) {
  for (const char* name : moves) {
    if (bits & encode(name)) return name;
  }
  return {};
}

uint32_t Move::encode(std::string_view name) {
  auto place = std::find(std::begin(moves), std::end(moves), name);
  return place == std::end(moves) ? 1u << 31 : 1u << (place - std::begin(moves));
}

uint32_t Move::encodeMultiple(const Names& names) {
  uint32_t bits = 0;
  for (const std::string& name : names) bits |= encode(name);
  return bits;
}

std::string Move::TRANSLATE(std::string_view name, int32_t form) {
  if (name == BLIND_SMALL || name == BLIND_BIG) return core::L10N::make("client", "game_moveName_blind");
  if (name == BLIND_FORCE) return core::L10N::make("client", "game_moveName_blindForce");
  if (name == ALLIN) return core::L10N::make("client", "game_moveName_allin");
  if (std::find(std::begin(moves), std::end(moves), name) == std::end(moves)) return {};
  return core::L10N::make("client", "game_moveName_" + std::string(name), form);
}

}  // namespace poker
