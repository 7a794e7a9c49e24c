#include "poker/data/common/IDExtractor.h"

#include "core/unit/IIDUnit.h"

namespace poker {

std::string IDExtractor::get(const rt::Value& value) {
  if (const auto* unit = value.as<core::IIDUnit>()) return unit->id();
  const rt::Value& id = value.map() ? value["id"] : value;
  return id.isText() || id.isNumber() ? id.toText() : std::string();
}

}  // namespace poker
