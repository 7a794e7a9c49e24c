#include "poker/mobile/controls/pictures/Showcase.h"

#include "poker/mobile/I.h"
#include "poker/mobile/resources/Assets.h"

namespace poker {

void Showcase::assemble() {
  Group::assemble();
  const auto scaled = [this](int32_t length) { return static_cast<int32_t>(length * scale_); };
  place({.width = scaled(130), .height = scaled(122)});
  add({
      light({.top = 0, .centerX = 0, .width = scaled(130), .height = scaled(110)}, 0.28),
      ui<ui::Image>({.top = scaled(90), .centerX = 0, .width = scaled(92), .height = scaled(26)})
          .image(I::assets->asset_achivesCountertop_round()),
      ui(thing_, {.top = scaled(6), .centerX = 0, .width = scaled(96), .height = scaled(96)}),
  });
}

ui::Ui<ui::Image> Showcase::light(const ui::Box& place, double alpha) {
  return ui<ui::Image>({.width = 265, .height = 265})
      .image(I::assets->asset_subOfferBkg_light())
      .set(&ui::Image::setAlpha, alpha)
      .set(&ui::Image::place, place);
}

ui::Ui<ui::Image> Showcase::rays(const ui::Box& place, double alpha) {
  return light(place, alpha).image(I::assets->icon_offerNY_starLight());
}

ui::Ui<ui::Group> Showcase::stage(int32_t height, const ui::Box& place) {
  return ui<ui::Group>({.left = -3, .top = -1, .right = -3, .height = height})
      .set(&ui::Node::setClipContent, true)
      .add({rays(place)});
}

}  // namespace poker
