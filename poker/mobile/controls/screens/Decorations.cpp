#include "poker/mobile/controls/screens/Decorations.h"

#include "poker/mobile/I.h"
#include "poker/mobile/resources/Assets.h"
#include "ui/core/dpi.h"
#include "ui/scene/Image.h"
#include "ui/scene/ParallaxGroup.h"

namespace poker {

namespace {

constexpr int32_t SIDE = -static_cast<int32_t>(ui::ParallaxGroup::MAX_OFFSET_X);
constexpr int32_t FOOT = -static_cast<int32_t>(ui::ParallaxGroup::MAX_OFFSET_Y);

int32_t heightOf(const rt::Ref<ui::SubTexture>& texture) { return static_cast<int32_t>(texture->height / ui::dpi); }

rt::Ref<ui::Image> picture(const rt::Ref<ui::SubTexture>& texture, const ui::Box& box = {}) {
  return ui::Group::ui<ui::Image>(box).image(texture);
}

}  // namespace

void LeftDecorChipsCards::assemble() {
  Group::assemble();
  const rt::Ref<ui::SubTexture> lower = I::assets->picture_chips1_leftBtm();
  const auto above = static_cast<int32_t>((lower->height + 12) / ui::dpi);
  add({
      picture(I::assets->picture_chips1_leftTop(), {.left = SIDE, .bottom = above}),
      picture(lower, {.left = SIDE, .bottom = FOOT}),
  });
}

void RightDecorChipsCardsWithBlackChip::assemble() {
  HGroup::assemble();
  place({.gap = 18, .valign = ui::Align::Bottom});
  setPaddingRightDp(SIDE);
  setPaddingBottomDp(FOOT);
  add({picture(I::assets->picture_chips1_centerBtm()), picture(I::assets->picture_chips1_rightBtm())});
}

void LeftDecorChips::assemble() {
  Group::assemble();
  const rt::Ref<ui::SubTexture> lower = I::assets->picture_chips2_leftBtm();
  const rt::Ref<ui::SubTexture> middle = I::assets->picture_chips2_leftMiddle();
  const int32_t middleFoot = heightOf(lower) + 20;
  add({
      picture(lower, {.left = SIDE, .bottom = FOOT}),
      picture(middle, {.left = -SIDE, .bottom = middleFoot}),
      picture(I::assets->picture_chips2_leftTop(), {.left = SIDE, .bottom = middleFoot + heightOf(middle) + 18}),
  });
}

void RightDecorChips::assemble() {
  Group::assemble();
  add({picture(I::assets->picture_chips2_rightBtm(), {.right = SIDE, .bottom = 27})});
}

}  // namespace poker
