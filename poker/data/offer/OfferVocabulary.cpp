#include "poker/data/offer/OfferVocabulary.h"

#include <stdexcept>

#include "poker/data/common/CodeNames.h"

namespace poker {
namespace {

constexpr CodeNames::Entry TYPE_ENTRIES[] = {
    {1, OfferType::BUY_REAL}, {2, OfferType::PROGRESS}, {3, OfferType::BUY_VIRTUAL}};
constexpr CodeNames TYPES(TYPE_ENTRIES);

constexpr const char* STATES[] = {"active", "used", "expired", "cooldown", "available", "questdone"};

}  // namespace

bool OfferType::isValid(const rt::Value& type) { return TYPES.toNumber(type).has_value(); }

int32_t OfferType::toNumber(const rt::Value& type) {
  const auto number = TYPES.toNumber(type);
  if (!number) throw std::invalid_argument("offerType=" + type.toText());
  return *number;
}

std::string OfferType::toString(const rt::Value& type) { return TYPES.toString(toNumber(type)); }

std::string OfferStateType::toString(int32_t state) {
  if (state < 1 || state > static_cast<int32_t>(std::size(STATES))) {
    throw std::invalid_argument("state=" + std::to_string(state));
  }
  return STATES[state - 1];
}

}  // namespace poker
