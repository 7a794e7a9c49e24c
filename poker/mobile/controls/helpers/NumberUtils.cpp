#include "poker/mobile/controls/helpers/NumberUtils.h"

#include <cmath>

#include "core/l10n/TextUtil.h"
#include "runtime/Number.h"

namespace poker {

std::string NumberUtils::shorten(double value, double threshold) {
  double rest = std::abs(value);
  int level = 0;
  while (rest >= threshold && level + 1 < core::TextUtil::LEVELS_SIGNS_COUNT) {
    rest /= 1000;
    ++level;
  }
  return (value < 0 ? "-" : "") + rt::numberText(std::trunc(rest)) + std::string(core::TextUtil::LEVELS_SIGNS[level]);
}

}  // namespace poker
