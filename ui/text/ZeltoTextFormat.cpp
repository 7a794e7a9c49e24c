#include "ui/text/ZeltoTextFormat.h"

#include <charconv>

#include "ui/text/ColorUtils.h"

namespace ui {

namespace {

int lastNumber(const std::string& name) {
  constexpr const char* digits = "0123456789";
  const size_t end = name.find_last_of(digits);
  if (end == std::string::npos) return 0;
  const size_t before = name.find_last_not_of(digits, end);
  const size_t start = before == std::string::npos ? 0 : before + 1;
  int number = 0;
  std::from_chars(name.data() + start, name.data() + end + 1, number);
  return number;
}

}  // namespace

ZeltoTextFormat::ZeltoTextFormat(std::string font, uint32_t rgb, double opacity, TextAlign align)
    : fontName(std::move(font)),
      size(lastNumber(fontName)),
      colorUint(rgb),
      alpha(opacity),
      textAlign(align),
      color(ColorUtils::uintToVector(rgb, opacity)) {}

}  // namespace ui
