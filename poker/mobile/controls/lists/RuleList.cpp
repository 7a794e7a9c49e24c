#include "poker/mobile/controls/lists/RuleList.h"

#include "core/application/ApplicationInitializer.h"
#include "poker/mobile/I.h"
#include "poker/mobile/resources/Assets.h"
#include "poker/mobile/theme/Fonts.h"
#include "ui/scene/HGroup.h"
#include "ui/scene/Image.h"
#include "ui/text/Label.h"

namespace poker {

void RuleList::assemble() {
  VGroup::assemble();
  setGapDp(3);
}

void RuleList::addRule(const std::string& text) {
  rt::Ref<ui::Label> label =
      ui<ui::Label>({.width = lineWidth_}).font(Fonts::FONT_11).multiline().set(&ui::Label::setText, text);
  label->setPaddingTopDp(-2);
  const rt::Ref<ui::Image> arrow = ui<ui::Image>().image(I::assets->asset_bullet_arrowSmall());
  const rt::Ref<ui::HGroup> line = ui<ui::HGroup>({.gap = 1});
  if (core::ApplicationInitializer::isArabic()) {
    arrow->setScaleX(-1);
    line->add({label, arrow});
  } else {
    line->add({arrow, label});
  }
  add({line});
}

}  // namespace poker
