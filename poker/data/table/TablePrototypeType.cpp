#include "poker/data/table/TablePrototypeType.h"

#include <stdexcept>

#include "poker/data/common/CodeNames.h"

namespace poker {
namespace {

constexpr CodeNames::Entry KINDS[] = {{TablePrototypeType::COMMON, "std"},
                                      {TablePrototypeType::FAST, "fast"},
                                      {TablePrototypeType::FLIP, "flip"},
                                      {TablePrototypeType::VIP, "vip"}};
constexpr CodeNames kinds(KINDS);

}  // namespace

std::string TablePrototypeType::toString(const rt::Value& type) { return kinds.toString(type); }
bool TablePrototypeType::isValid(const rt::Value& type) { return kinds.toNumber(type).has_value(); }

int32_t TablePrototypeType::toNumber(const rt::Value& type) {
  if (auto number = kinds.toNumber(type)) return *number;
  throw std::invalid_argument("type");
}

}  // namespace poker
