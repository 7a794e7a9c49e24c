#include "poker/mobile/controls/lists/ListTextCaptionRenderer.h"

#include "poker/mobile/theme/Fonts.h"
#include "ui/controls/List.h"

namespace poker {

void ListTextCaptionRenderer::assemble() {
  ListItemRenderer::assemble();
  add({
      ui(label_, {.left = 18, .centerY = 0})
          .font(Fonts::FONT_12, Fonts::COLOR_GRAY_2)
          .set(&ui::DisplayObject::setLayer, ui::List::TEXT_LAYER),
  });
}

void ListTextCaptionRenderer::commitData() {
  ListItemRenderer::commitData();
  if (const auto* caption = data().as<ListTextCaptionItemData>()) label_->setText(caption->text);
}

double ListTextCaptionRenderer::getVariableSizeDp(int32_t /*width*/, const rt::Value& item) const {
  constexpr int32_t TEXT = 12;
  constexpr int32_t PADDING = 8;
  const auto* caption = item.as<ListTextCaptionItemData>();
  return caption ? caption->paddingTopDp + TEXT + caption->paddingBottomDp : PADDING + TEXT + PADDING;
}

}  // namespace poker
