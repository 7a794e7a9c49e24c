#include "ui/text/ColorUtils.h"

namespace ui {

uint32_t ColorUtils::getColor(std::string_view name) {
  if (name.empty()) return 0xFFFFFF;
  if (name == "yellow") return 0xFAA81A;
  if (name == "green") return 0xCCCD19;
  if (name == "gray") return 0xAAAAAA;
  if (name == "blue") return 0x3A526B;
  return 0;
}

}  // namespace ui
