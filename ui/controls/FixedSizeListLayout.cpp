#include "ui/controls/FixedSizeListLayout.h"

#include <cmath>

#include "runtime/Number.h"
#include "ui/controls/List.h"

namespace ui {

ListLayoutBase::Window FixedSizeListLayout::window() const {
  if (pitch() == 0) return {};
  int32_t start = checkBounds(position() / pitch());
  return {start, checkBounds(start + listSize() / pitch() + 2)};
}

int32_t FixedSizeListLayout::extent() const {
  int32_t count = length();
  return count * itemSize() + std::max(0, count - 1) * gap() + firstContentPadding() + lastContentPadding();
}

int32_t FixedSizeListLayout::contentSize() const {
  return itemSize() == 0 ? -1 : length() * pitch() + firstContentPadding() + lastContentPadding();
}

void FixedSizeListLayout::validateRenderersSize(const Renderers& renderers) {
  for (const auto& row : renderers) {
    if (axis() == Axis::Horizontal && itemHeight() != 0) {
      row->setSizeInternal(itemWidth(), itemHeight());
    } else {
      sizeRow(*row, itemSize());
    }
  }
}

void FixedSizeListLayout::validateRenderersPos(const Renderers& renderers) {
  int32_t start = firstContentPadding() + shown().start * pitch() - scrollPosition();
  for (const auto& row : renderers) {
    placeRowAlong(*row, start);
    start += pitch();
  }
}

const rt::Value& FixedSizeListLayout::getItemUnderMouse(int32_t x, int32_t y) const {
  return itemAt(divide(position() + along(x, y), pitch()));
}

int32_t FixedSizeListLayout::getItemPosition(const rt::Value& item) const {
  return std::max(0, indexOf(item)) * pitch();
}

const rt::Value& FixedSizeListLayout::getItemByPosition(int32_t at) const {
  double index = pitch() == 0 ? 0 : std::floor(static_cast<double>(at) / pitch() + 0.5);
  return itemAt(std::clamp(rt::toInt32(index), 0, std::max(0, length() - 1)));
}

}  // namespace ui
