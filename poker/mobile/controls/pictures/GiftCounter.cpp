#include "poker/mobile/controls/pictures/GiftCounter.h"

#include "core/l10n/TextUtil.h"
#include "poker/mobile/I.h"
#include "poker/mobile/resources/Assets.h"
#include "poker/mobile/theme/Fonts.h"

namespace poker {

void GiftCounter::assemble() {
  Group::assemble();
  place({.right = 4, .bottom = 5});
  add({
      ui(background_, {.wide = 100, .high = 100})
          .set(&ui::Scale3ImageHorMirror::setTexture, I::assets->asset_multipleGifts_valueBkg()),
      ui(label_, {.centerX = 0, .centerY = 0})
          .font(Fonts::FONT_12)
          .set(&ui::Label::setPaddingLeftDp, 5)
          .set(&ui::Label::setPaddingRightDp, 5),
  });
  setVisible(false);
}

void GiftCounter::setLayers(int32_t background, int32_t text) {
  background_->setLayer(background);
  label_->setLayer(text);
}

void GiftCounter::setData(const GiftData& gift) {
  static const core::ExponentFormatter SHORT = core::ExponentFormatter::formatByLength(3, 0);
  setVisible(gift.count() > 1);
  label_->setText("x" + core::TextUtil::exponentFormat(gift.count(), SHORT));
}

}  // namespace poker
