#include "poker/mobile/table/panels/CalloutLook.h"

#include "poker/mobile/I.h"
#include "poker/mobile/isLumzo.h"
#include "poker/mobile/resources/Assets.h"
#include "poker/mobile/theme/Fonts.h"

namespace poker {

namespace {

using Format = ui::ZeltoTextFormat;

rt::Ref<Format> centred(const Font& font, uint32_t color) {
  return rt::make<Format>(font.name(), color, 1, ui::TextAlign::Center);
}

}  // namespace

rt::Ref<Format> CalloutLook::format() {
  const std::string_view language = playerLanguage();
  const bool isPlain = isLumzo || language == "zh_CN" || language == "hi_IN" || language == "ar_AR";
  return isPlain ? centred(Fonts::FONT_13b, Fonts::COLOR_BROWN_3) : centred(Fonts::FONT_13b_brown, Fonts::COLOR_WHITE);
}

rt::Ref<Format> CalloutLook::tallFormat() {
  const std::string_view language = playerLanguage();
  if (language == "zh_CN") return centred(Fonts::FONT_13b, Fonts::COLOR_BROWN_3);
  if (isLumzo || language == "hi_IN" || language == "ar_AR") return centred(Fonts::FONT_14b, Fonts::COLOR_BROWN_3);
  return centred(Fonts::FONT_13b_brown, Fonts::COLOR_WHITE);
}

void CalloutLook::dress(TextCallout& callout, bool disabled, int32_t side) {
  const Assets& assets = *I::assets;
  const bool isAtSide = side == TextCallout::LEFT || side == TextCallout::RIGHT;
  callout.setBackgroundTexture(disabled ? assets.panel_popupGestureGrayBig() : assets.panel_popupGestureYellowBig());
  if (isAtSide) {
    callout.setAnchorTexture(disabled ? assets.panel_popupGestureGray_anchorSide()
                                      : assets.panel_popupGestureYellowBig_anchorSide());
  } else if (side == TextCallout::TOP) {
    callout.setAnchorTexture(disabled ? assets.panel_popupGestureGray_anchorTop()
                                      : assets.panel_popupGestureYellow_anchorTop());
  } else {
    callout.setAnchorTexture(disabled ? assets.panel_popupGestureGray_anchorDown()
                                      : assets.panel_popupGestureYellow_anchorDown());
  }
  callout.setTextFormat(disabled ? centred(Fonts::FONT_13b, Fonts::COLOR_WHITE) : format());
}

}  // namespace poker
