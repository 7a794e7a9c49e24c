#include "core/utils/zelto/StringUtils.h"

#include "core/utils/BaseUtils.h"
#include "runtime/Text.h"
#include "runtime/Utf.h"

namespace core::zelto {

namespace {

std::optional<std::string> sizeText(int32_t size, const char* plain, const char* suffix) {
  if (size < 1 << 10) return std::to_string(size) + plain;
  if (size < 1 << 20) return BaseUtils::sprintf("%.3f Kb%s", size / 1024.0, suffix);
  if (size < 1 << 30) return BaseUtils::sprintf("%.3f Mb%s", size / 1048576.0, suffix);
  return std::nullopt;
}

size_t skipDigits(std::string_view text, size_t from) {
  while (from < text.size() && rt::isDigit(text[from])) ++from;
  return from;
}

}  // namespace

uint32_t StringUtils::hash(std::string_view text) {
  uint32_t hash = 0;
  for (char16_t unit : rt::toUtf16(text)) {
    hash += unit;
    hash += hash << 10;
    hash ^= hash >> 6;
  }
  hash += hash << 3;
  hash ^= hash >> 11;
  return hash + (hash << 15);
}

bool StringUtils::looksLikeNumber(std::string_view text) {
  size_t start = text.starts_with('-') ? 1 : 0;
  size_t whole = skipDigits(text, start);
  if (whole == start) return false;
  if (whole == text.size()) return true;
  return text[whole] == '.' && whole + 1 < text.size() && skipDigits(text, whole + 1) == text.size();
}

std::optional<std::string> StringUtils::byteSizeToStr(int32_t bytes) { return sizeText(bytes, " bytes", ""); }
std::optional<std::string> StringUtils::speedSizeToStr(int32_t bytes) { return sizeText(bytes, " b/s", "/s"); }

}  // namespace core::zelto
