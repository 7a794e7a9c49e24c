#include "poker/mobile/table/scene/SeatGlow.h"

#include "ui/core/dpi.h"
#include "ui/scene/ExtendedTween.h"

namespace poker {

rt::Ref<ui::Scale9Image> SeatGlow::frame(const rt::Ref<ui::Scale9Textures>& texture, double factor, double margin,
                                         int32_t centerY) {
  rt::Ref<ui::Scale9Image> frame = ui<ui::Scale9Image>({.centerX = 0, .centerY = centerY}).image(texture);
  frame->setWidth(static_cast<int32_t>((seatWidth_ * factor + margin) * ui::dpi));
  frame->setHeight(static_cast<int32_t>((seatHeight_ * factor + margin) * ui::dpi));
  addChild(frame);
  return frame;
}

rt::Ref<ui::BaseTween> SeatGlow::play(ui::Scale9Image& frame, std::initializer_list<Row> rows) {
  ui::TweenList tweens;
  for (const Row& row : rows) {
    ui::ExtendedTween::Properties properties = {{"alpha", row.from, row.to}};
    if (row.growth != 1) {
      properties.push_back({"width", static_cast<double>(frame.width()), frame.width() * row.growth});
      properties.push_back({"height", static_cast<double>(frame.height()), frame.height() * row.growth});
    }
    tweens.push_back(rt::make<ui::ExtendedTween>(&frame, std::move(properties), row.duration, row.delay));
  }
  return rt::make<ui::SequenceTween>(std::move(tweens));
}

}  // namespace poker
