#include "poker/mobile/promotions/PromoPopup.h"

#include "poker/data/config/Path.h"
#include "poker/data/content/ContentData.h"
#include "poker/mobile/controls/helpers/lineStart.h"
#include "poker/mobile/controls/pictures/ImageLoader.h"
#include "poker/mobile/theme/Fonts.h"
#include "runtime/Utf.h"

namespace poker {

void PromoPopup::init(const ShowPromo& request) {
  constexpr int32_t WIDTH = 362;
  constexpr int32_t HEIGHT = 144;
  constexpr int32_t FOOT = 14;
  constexpr const char* GROUND = "offer_dark_blue_background";
  setBox(WIDTH, HEIGHT, HEIGHT - FOOT);
  box()->add({thread(HEIGHT - FOOT)});
  rt::Ref<ImageLoader> ground;
  band()->add({ui(ground, {.centerX = 0, .centerY = 0})});
  ground->loadTextureIDURL(GROUND, Path::getOfferBackgroundUrl(GROUND));
  waitForImage(*ground);
  if (!request.content) return;
  const std::string picture = request.content->iconIdent();
  const std::string text = request.content->getLocalization("description");
  const bool isLong = rt::utf16Length(text) > 100;
  rt::Ref<ImageLoader> icon;
  band()->add({
      ui(icon, {.left = 8, .centerY = 0}),
      ui<ui::Label>({.right = lineEnd(15), .centerY = 0, .width = 200})
          .font(isLong ? Fonts::FONT_11 : Fonts::FONT_15b, Fonts::COLOR_WHITE, ui::TextAlign::Right)
          .multiline()
          .set(&ui::Label::setMaxLines, isLong ? 9 : 6)
          .set(&ui::Label::setText, text),
  });
  icon->loadTextureIDURL(picture + "_2", Path::getOfferIconUrl(picture, ImageSizeType::BIG));
  waitForImage(*icon);
  setTitle(request.content->getLocalization("title"));
}

}  // namespace poker
