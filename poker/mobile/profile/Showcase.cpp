#include "poker/mobile/profile/Showcase.h"

#include "poker/mobile/I.h"
#include "poker/mobile/resources/Assets.h"

namespace poker {

void Showcase::assemble() {
  Group::assemble();
  place({.width = 130, .height = 122});
  add({
      ui<ui::Image>({.top = 0, .centerX = 0, .width = 130, .height = 110})
          .image(I::assets->asset_subOfferBkg_light())
          .set(&ui::Image::setAlpha, 0.28),
      ui<ui::Image>({.top = 90, .centerX = 0}).image(I::assets->asset_achivesCountertop_round()),
      ui(thing_, {.top = 6, .centerX = 0, .width = 96, .height = 96}),
  });
}

}  // namespace poker
