#include "tools/gallery/Blocks.h"

#include <cmath>

#include "ui/core/AssetManager.h"
#include "ui/scene/Scene.h"
#include "ui/text/Label.h"

namespace gallery {

namespace {

constexpr int MARGIN = 4;
constexpr int TITLE = 15;

}  // namespace

void loadBlocks(Gallery& gallery) {
  gallery.loadFonts();
  gallery.paint("white", 4, [](int, int) { return 0xFFFFFFFFu; });
}

rt::Ref<ui::Image> block(uint32_t color, const ui::Box& box) {
  auto image = rt::make<ui::Image>(ui::ZeltoUI::instance->assetManager()->getTexture("white"));
  auto channel = [color](int shift) { return (color >> shift & 255) / 255.0; };
  image->setMultiplyColor({channel(16), channel(8), channel(0), 1});
  image->place(box);
  return image;
}

rt::Ref<ui::Node> caption(const std::string& text, const ui::Box& box) {
  return ui::Group::ui<ui::Label>(box).font("helveticaNeue_11_regular", 0xC0C8D0).set(&ui::Label::setText, text);
}

rt::Ref<ui::SubTexture> paintArrow(Gallery& gallery) {
  return gallery.paint("arrow", 64, [](int x, int y) -> uint32_t {
    const bool isShaft = std::abs(x - y) < 7 && x + y < 110;
    const bool isHead = x + y < 56 && x > 5 && y > 5;
    if (isShaft || isHead) return 0xFFFFFFFF;
    const bool isBorder = x < 4 || y < 4 || x > 59 || y > 59;
    if (isBorder) return 0xFF000000 | YELLOW;
    return (x / 8 + y / 8) % 2 == 0 ? 0xFF000000 | BLUE : 0xFF000000 | GREEN;
  });
}

Cells::Cells(Gallery& gallery, int columns, int rows)
    : page_(rt::make<ui::Group>()),
      columns_(columns),
      width_(gallery.root().stageWidthDp() / columns - MARGIN),
      height_(gallery.root().stageHeightDp() / rows - MARGIN - TITLE) {
  page_->place({.wide = 100, .high = 100});
  gallery.root().scene()->addChild(page_);
}

rt::Ref<ui::Group> Cells::next(const std::string& title) {
  const int left = MARGIN / 2 + count_ % columns_ * (width_ + MARGIN);
  const int top = count_ / columns_ * (height_ + MARGIN + TITLE);
  ++count_;
  auto cell = rt::make<ui::Group>();
  cell->place({.left = left, .top = top + TITLE, .width = width_, .height = height_});
  page_->add({caption(title, {.left = left, .top = top}), cell});
  return cell;
}

}  // namespace gallery
