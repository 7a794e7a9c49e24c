#include "ui/controls/Header.h"

#include "ui/scene/HGroup.h"

namespace ui {

void Header::assemble() {
  Group::assemble();
  leftGroup_ = rt::make<HGroup>();
  centerGroup_ = rt::make<HGroup>();
  rightGroup_ = rt::make<HGroup>();
  add({
      ui(leftGroup_, {.left = 0, .high = 100, .valign = Align::Middle}),
      ui(centerGroup_, {.wide = 100, .high = 100, .align = Align::Center, .valign = Align::Middle})
          .add({
              ui(titleLabel_),
          }),
      ui(rightGroup_, {.right = 0, .high = 100}),
  });
}

}  // namespace ui
