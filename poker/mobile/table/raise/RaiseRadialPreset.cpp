#include "poker/mobile/table/raise/RaiseRadialPreset.h"

#include <algorithm>
#include <cmath>

#include "poker/mobile/I.h"
#include "poker/mobile/resources/Assets.h"
#include "poker/mobile/theme/Fonts.h"
#include "runtime/MouseEvent.h"
#include "ui/text/ColorUtils.h"

namespace poker {

void RaiseRadialPreset::assemble() {
  Group::assemble();
  const rt::Ref<ui::SubTexture> quarter = I::assets->scroll_presetBkg();
  hitRadius_ = std::max(quarter->width, quarter->height);
  setWidth(2 * quarter->width);
  setHeight(2 * quarter->width);
  setTouchable(true);
  add({
      ui(circle_, {.centerX = 0, .centerY = 0}).set(&Circle::setQuarter, quarter),
      ui(label_, {.centerX = 0, .centerY = 0, .wide = 100})
          .font(Fonts::FONT_11, Fonts::COLOR_WHITE, ui::TextAlign::Center)
          .multiline(),
  });
  showState();
}

void RaiseRadialPreset::setPreset(const std::optional<RaisePresetData>& preset) {
  if (preset_ == preset) return;
  preset_ = preset;
  label_->setText(preset ? preset->getLocalizedName() : "");
  showState();
}

void RaiseRadialPreset::setSelected(bool selected) {
  if (selected_ == selected) return;
  selected_ = selected;
  showState();
}

void RaiseRadialPreset::showState() {
  constexpr uint32_t DESELECTED = 0x7D7D7D;
  constexpr uint32_t SELECTED = 0x46A7EC;
  constexpr uint32_t ALLIN = 0xBDD040;
  const bool isAllin = preset_ && preset_->type == RaisePresetType::ALLIN;
  circle_->setMultiplyColor(ui::ColorUtils::uintToVector(!selected_ ? DESELECTED : isAllin ? ALLIN : SELECTED));
  circle_->setScale(selected_ ? 0.85 : 1);
}

void RaiseRadialPreset::setCenter(const rt::Point& center) {
  center_ = center;
  setLeft(static_cast<int32_t>(std::lround(center.x - width() / 2.0)));
  setTop(static_cast<int32_t>(std::lround(center.y - height() / 2.0)));
}

bool RaiseRadialPreset::isIntersect(const RaiseRadialPreset& other) const {
  return std::hypot(center_.x - other.center_.x, center_.y - other.center_.y) < hitRadius_ + other.hitRadius_;
}

ui::Node* RaiseRadialPreset::getNodeUnderMouse(int32_t x, int32_t y) {
  if (!touchable() || !visible() || !mouseEnabled()) return nullptr;
  const double distance = std::hypot(x - xGlobal() - width() / 2.0, y - yGlobal() - height() / 2.0);
  return distance < hitRadius_ ? this : nullptr;
}

void RaiseRadialPreset::touchBegan() { dispatch(rt::MouseEvent::CLICK); }

}  // namespace poker
