#include "poker/mobile/controls/pictures/GiftIcon.h"

#include "poker/data/config/Path.h"
#include "poker/mobile/I.h"
#include "poker/mobile/controls/pictures/IconHelper.h"
#include "poker/mobile/resources/Assets.h"
#include "runtime/MouseEvent.h"

namespace poker {

void GiftImage::setGiftIdent(const std::string& ident) {
  if (giftIdent_ == ident) return;
  giftIdent_ = ident;
  if (ident.empty()) return updateTexture(nullptr);
  loadImageByIDURL(ident + "_1", Path::getGiftUrl(ident, ImageSizeType::SMALL));
}

void GiftIcon::assemble() {
  Group::assemble();
  place({.width = IconHelper::width, .height = IconHelper::height});
  add({
      ui(background_).image(I::assets->asset_elementBkg_gift()),
      ui(icon_, {.centerX = 0, .centerY = 0, .width = IconHelper::gift_width, .height = IconHelper::gift_height}),
  });
}

void GiftIcon::setLayers(int32_t background, int32_t picture) {
  background_->setLayer(background);
  icon_->setLayers(picture, picture);
}

void GiftEventIcon::assemble() {
  GiftIcon::assemble();
  setTouchable(true);
  add({ui(badge_, {.top = -6, .right = -2}).image(I::assets->icon_event_gift_small())});
}

void GiftEventIcon::setLayers(int32_t background, int32_t picture, int32_t badge) {
  GiftIcon::setLayers(background, picture);
  badge_->setLayer(badge);
}

void GiftEventIcon::touchEnd(bool inside) {
  if (!inside) return;
  if (!statName().empty()) I::addActivity("gift_watch");
  dispatchEvent(*rt::make<rt::MouseEvent>(rt::MouseEvent::CLICK, true));
}

}  // namespace poker
