#include <cmath>

#include "core/l10n/TextUtil.h"
#include "poker/mobile/I.h"
#include "poker/mobile/resources/Assets.h"
#include "poker/mobile/table/raise/RaiseRadialSlider.h"
#include "poker/mobile/theme/ComponentNames.h"
#include "tools/gallery/Game.h"
#include "tools/gallery/Pages.h"
#include "ui/controls/Button.h"
#include "ui/core/dpi.h"

namespace {

using namespace ui;
using poker::RaiseRadialSlider;

constexpr int SIZE = 236;  // of the dial, in dp

// The dial of the table: between 80 and 869 chips, with a pot of 365 and blinds of 10 and 20.
class Dial : public Group {
  RT_CLASS(Dial, Group)
 private:
  void assemble() override {
    Group::assemble();
    const poker::Assets& assets = *poker::I::assets;
    const auto step = [&](const char* name, int top) {
      return ui<Button>({.left = SIZE / 2 - 74, .top = SIZE / 2 + top})
          .look(name)
          .text(core::TextUtil::numberFormat(slider_->step));
    };
    slider_->step = 20;
    add({
        ui<Image>({.centerX = 0, .centerY = 0}).image(assets.radial_slider_shadow()),
        ui<Image>({.centerX = 0, .centerY = 0}).image(assets.radial_slider_background()),
        ui(slider_, {.wide = 100, .high = 100}),
        step(poker::ComponentNames::BUTTON_GAME_RAISE_UP, -37).click(this, &Dial::up),
        step(poker::ComponentNames::BUTTON_GAME_RAISE_DOWN, 1).click(this, &Dial::down),
    });
    slider_->setRadius(static_cast<int>(std::lround(RaiseRadialSlider::ARC_RADIUS * dpi)));
    slider_->setCenter({SIZE / 2 * dpi, SIZE / 2 * dpi});
    slider_->setMinAngle(RaiseRadialSlider::ARC_FROM);
    slider_->setMaxAngle(RaiseRadialSlider::ARC_TO);
    slider_->setMinimum(80);
    slider_->setMaximum(869);
    slider_->minBlind = 10;
    slider_->setValue(80);
    slider_->setPresets({{"min", 80}, {"halfBank", 182}, {"bank", 365}, {"allin", 869}});
  }
  void up() { slider_->moveThumbTo(slider_->value() + slider_->step); }
  void down() { slider_->moveThumbTo(slider_->value() - slider_->step); }

  rt::Ref<RaiseRadialSlider> slider_ = rt::make<RaiseRadialSlider>();
};

}  // namespace

void gallery::raise(Gallery& gallery) {
  openGamePage(gallery)->add(
      {Group::ui<Dial>({.right = 32 - SIZE / 2, .centerY = -12, .width = SIZE, .height = SIZE})});
}
