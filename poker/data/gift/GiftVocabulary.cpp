#include "poker/data/gift/GiftVocabulary.h"

#include <stdexcept>

namespace poker {
namespace {

constexpr const char* ACCESS[] = {GiftAccessType::PUBLIC, GiftAccessType::PRIVATE, GiftAccessType::ANONYMOUS};

}  // namespace

int32_t GiftAccessType::toNumber(const rt::Value& value) {
  std::string text = value.isText() || value.isNumber() ? value.toText() : std::string();
  for (int32_t number = 0; number < static_cast<int32_t>(std::size(ACCESS)); ++number) {
    if (text == ACCESS[number] || text == std::to_string(number)) return number;
  }
  throw std::invalid_argument("type=" + value.toText());
}

std::string GiftAccessType::toString(const rt::Value& value) { return ACCESS[toNumber(value)]; }

}  // namespace poker
