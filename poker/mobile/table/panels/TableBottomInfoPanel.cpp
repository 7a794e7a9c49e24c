#include "poker/mobile/table/panels/TableBottomInfoPanel.h"

#include "poker/mobile/I.h"
#include "poker/mobile/resources/Assets.h"
#include "poker/mobile/theme/Fonts.h"
#include "ui/scene/HGroup.h"
#include "ui/scene/Scale3ImageVer.h"

namespace poker {

void TableBottomInfoPanel::assemble() {
  Group::assemble();
  place({.height = 37, .wide = 100});
  auto left = rt::make<ui::Scale3ImageVer>(I::assets->asset_waitNextHandBkg());
  const rt::Ref<ui::Group> right = left->reflectHor();
  left->place({.wide = 50, .high = 100});
  right->place({.wide = 50, .high = 100});
  add({
      ui<ui::HGroup>({.wide = 100, .high = 100}).add({left, right}),
      ui(label_, {.centerX = 0, .centerY = 0})
          .font(Fonts::FONT_12, Fonts::COLOR_WHITE, ui::TextAlign::Center)
          .multiline(),
  });
}

}  // namespace poker
