#include "poker/mobile/controls/popups/BandPopup.h"

#include "poker/mobile/I.h"
#include "poker/mobile/controls/lists/Dividers.h"
#include "poker/mobile/resources/Assets.h"

namespace poker {

void BandPopup::setBand(int32_t width, int32_t height) {
  constexpr int32_t REST = 116;  // header and button
  band_ = height;
  showDarkModal = true;
  setSizeDp(width, height + REST);
  setPaddingBottomDp(0);
  for (const int32_t top : {1, height}) add({ui<HorizontalDiv>({.left = -EDGE, .top = top, .right = -EDGE})});
}

ui::Ui<ui::Group> BandPopup::prizeStage(rt::Ref<ui::Image>& light) const {
  constexpr int32_t LIGHT = 265;
  return ui<ui::Group>({.left = -EDGE, .top = 2, .right = -EDGE, .height = band_ - 3})
      .set(&ui::Node::setClipContent, true)
      .add({ui(light, {.left = -42, .top = (band_ - 3 - LIGHT) / 2, .width = LIGHT, .height = LIGHT})
                .image(I::assets->icon_offerNY_starLight())
                .set(&ui::Image::setAlpha, 0.8)});
}

ui::Ui<ui::Button> BandPopup::mainButton(rt::Ref<ui::Button>& field) const {
  return ui(field, {.top = band_ + 12, .centerX = 0, .width = 198});
}

}  // namespace poker
