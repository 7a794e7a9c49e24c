#include "poker/mobile/controls/callouts/TextCallout.h"

#include "ui/core/dpi.h"

namespace poker {

void TextCallout::assemble() {
  Group::assemble();
  background_ = rt::make<ui::Scale3ImageHorTiled>();
  setBackgroundSkin(background_);
  auto text = rt::make<Group>();
  text->setPaddingLeftDp(12);
  text->setPaddingRightDp(12);
  text->place({.centerX = 0, .centerY = -1});
  text->add({ui(label_)});
  add({ui(anchor_), text});
  placeAnchor();
}

void TextCallout::setType(int32_t side) {
  if (type_ == side) return;
  type_ = side;
  placeAnchor();
}

void TextCallout::setInvertTopAnchor(bool inverts) {
  if (invertTopAnchor_ == inverts) return;
  invertTopAnchor_ = inverts;
  placeAnchor();
}

// The arrow overlaps the bubble's edge.
void TextCallout::placeAnchor() {
  ui::Image& arrow = *anchor_;
  arrow.hasLeft = arrow.hasRight = arrow.hasTop = arrow.hasBottom = false;
  arrow.hasHorizontalCenter = arrow.hasVerticalCenter = false;
  if (type_ == LEFT) arrow.setLeftDp(-4);
  if (type_ == RIGHT) arrow.setRightDp(-4);
  if (type_ == BOTTOM) arrow.setBottomDp(-4);
  if (type_ == TOP) arrow.setTop(static_cast<int32_t>(-5.5 * ui::dpi));
  if (type_ == LEFT || type_ == RIGHT) arrow.setVerticalCenterDp(0);
  if (type_ == TOP || type_ == BOTTOM) arrow.setHorizontalCenterDp(0);
  arrow.setScaleXY(type_ == LEFT ? -1 : 1, type_ == TOP && invertTopAnchor_ ? -1 : 1);
}

}  // namespace poker
