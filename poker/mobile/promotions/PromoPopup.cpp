#include "poker/mobile/promotions/PromoPopup.h"

#include "poker/data/config/Path.h"
#include "poker/data/content/ContentData.h"
#include "poker/mobile/controls/pictures/ImageLoader.h"
#include "poker/mobile/theme/Fonts.h"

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
  rt::Ref<ImageLoader> icon;
  band()->add({
      ui(icon, {.left = 8, .centerY = 0}),
      ui<ui::Label>({.right = 15, .centerY = 0, .width = 190})
          .font(Fonts::FONT_15b, Fonts::COLOR_WHITE, ui::TextAlign::Right)
          .multiline()
          .set(&ui::Label::setMaxLines, 6)
          .set(&ui::Label::setText, request.content->getLocalization("description")),
  });
  icon->loadTextureIDURL(picture + "_2", Path::getOfferIconUrl(picture, ImageSizeType::BIG));
  waitForImage(*icon);
  setTitle(request.content->getLocalization("title"));
}

}  // namespace poker
