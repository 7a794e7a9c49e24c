#include "ui/controls/BaseGridListLayout.h"

#include "runtime/Number.h"
#include "ui/controls/List.h"

namespace ui {

// ---- Cells

int32_t BaseGridListLayout::fullWidth() const {
  if (!list()) return 0;
  return isVertical() ? crossSize() : list()->width();
}

int32_t BaseGridListLayout::fullHeight() const {
  if (!list()) return 0;
  return isVertical() ? list()->height() : crossSize();
}

int32_t BaseGridListLayout::currentItemWidth() const {
  if (itemWidth() != 0) return itemWidth();
  return divide(fullWidth() - horizontalGap_ * std::max(0, columnCount - 1), columnCount);
}

int32_t BaseGridListLayout::currentItemHeight() const {
  if (itemHeight() != 0) return itemHeight();
  return divide(fullHeight() - verticalGap_ * std::max(0, rowsCount - 1), rowsCount);
}

int32_t BaseGridListLayout::cellsInLine() const {
  int32_t count = isVertical() ? columnCount : rowsCount;
  if (count != 0) return std::max(1, count);
  if (!list()) return 1;
  int32_t room = isVertical() ? list()->widthWithoutScrollBar() : list()->heightWithoutScrollBar();
  return std::max(1, divide(room + cellGap(), cellPitch()));
}

BaseGridListLayout::Span BaseGridListLayout::block() const {
  int32_t room = isVertical() ? fullWidth() : fullHeight();
  int32_t count = cellsInLine();
  int32_t content = count * cellSize() + cellGap() * (count - 1);
  Align align = Align::Left;
  if (list()) align = isVertical() ? list()->horizontalAlign() : list()->verticalAlign();
  if (align == Align::Center) {
    double side = (room - content) / 2.0;
    return {rt::toInt32(side), rt::toInt32(room - side)};
  }
  if (align == Align::Right) return {room - content, room};
  return {0, content};
}

// ---- Window

ListLayoutBase::Window BaseGridListLayout::window() const {
  if (linePitch() == 0) return {};
  int32_t cells = cellsInLine();
  int32_t start = checkBounds(position() / linePitch() * cells);
  return {start, checkBounds(start + (divideUp(listSize(), linePitch()) + 1) * cells)};
}

int32_t BaseGridListLayout::extent() const {
  int32_t size = isVertical() ? itemHeight() : itemWidth();
  int32_t gap = isVertical() ? verticalGap_ : horizontalGap_;
  return lines() * size + gap * std::max(0, lines() - 1) + firstContentPadding() + lastContentPadding();
}

int32_t BaseGridListLayout::contentSize() const {
  if ((isVertical() ? itemHeight() : itemWidth()) == 0) return -1;
  return lines() * linePitch() + firstContentPadding() + lastContentPadding();
}

void BaseGridListLayout::validateRenderersSize(const Renderers& renderers) {
  for (const auto& row : renderers) row->setSizeInternal(currentItemWidth(), currentItemHeight());
}

void BaseGridListLayout::validateRenderersPos(const Renderers& renderers) {
  int32_t cells = cellsInLine();
  int32_t line = firstContentPadding() + shown().start / cells * linePitch() - scrollPosition();
  int32_t first = block().start;
  int32_t cell = 0;
  for (const auto& row : renderers) {
    int32_t across = first + cell * cellPitch();
    placeRow(*row, isVertical() ? across : line, isVertical() ? line : across);
    if (++cell < cells) continue;
    cell = 0;
    line += linePitch();
  }
}

// ---- Items

int32_t BaseGridListLayout::getItemPosition(const rt::Value& item) const {
  return std::max(0, indexOf(item)) / cellsInLine() * linePitch();
}

const rt::Value& BaseGridListLayout::getItemUnderMouse(int32_t x, int32_t y) const {
  int32_t across = isVertical() ? x : y;
  Span cells = block();
  if (across < cells.start || across > cells.end) return itemAt(-1);
  int32_t count = cellsInLine();
  int32_t cell = count == 1 ? 0 : std::min(count - 1, divide(across - cells.start, cellPitch()));
  return itemAt(divide(position() + along(x, y), linePitch()) * count + cell);
}

}  // namespace ui
