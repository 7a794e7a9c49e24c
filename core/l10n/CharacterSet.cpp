#include "core/l10n/CharacterSet.h"

#include "runtime/Utf.h"

namespace core {

CharacterSet::CharacterSet(const std::vector<Range>& ranges) {
  for (Range range : ranges) {
    auto first = static_cast<char16_t>(range.first);
    auto last = static_cast<char16_t>(range.last);
    for (char32_t unit = first; unit <= last; ++unit) units_.set(unit);
    rt::appendUtf8(text_, first);
    if (range.first == range.last) continue;
    text_ += '-';
    rt::appendUtf8(text_, last);
  }
}

void CharacterSet::add(const CharacterSet& other) {
  units_ |= other.units_;
  text_ += other.text_;
}

std::string CharacterSet::mask(std::string_view text, std::string_view replacement) const {
  std::u16string result;
  std::u16string mark = rt::toUtf16(replacement);
  for (char16_t unit : rt::toUtf16(text)) {
    if (has(unit)) {
      result += unit;
    } else {
      result += mark;
    }
  }
  return rt::toUtf8(result);
}

}  // namespace core
