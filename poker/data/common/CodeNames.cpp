#include "poker/data/common/CodeNames.h"

#include <stdexcept>

namespace poker {

std::optional<int32_t> CodeNames::toNumber(const rt::Value& value) const {
  if (!value.isText() && !value.isNumber()) return std::nullopt;
  std::string text = value.toText();
  for (const Entry& entry : entries_) {
    if (text == entry.name || text == std::to_string(entry.code)) return entry.code;
  }
  return std::nullopt;
}

std::string CodeNames::toString(const rt::Value& value) const {
  std::optional<int32_t> code = toNumber(value);
  for (const Entry& entry : entries_) {
    if (code == entry.code) return entry.name;
  }
  if (!value.toBool()) throw std::invalid_argument("type");
  return value.toText();
}

}  // namespace poker
