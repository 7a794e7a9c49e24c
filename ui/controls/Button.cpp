#include "ui/controls/Button.h"

#include "runtime/MouseEvent.h"
#include "ui/scene/Image.h"

namespace ui {

void Button::assemble() {
  GroupProxy::assemble();
  setTouchable(true);
  inner()->place({.wide = 100, .high = 100});
  superAddChild(inner());
  add({
      ui(iconContainer_, {.centerX = 0, .centerY = 0}),
      ui(labelDisplay_, {.centerX = 0, .centerY = 0}),
  });
  updateLook();
}

void Button::setLabel(std::string_view text) {
  labelDisplay_->setText(text);
  if (room_) room_->setText(text);
}

void Button::keepRoomFor(const rt::Ref<ZeltoTextFormat>& format) {
  if (!room_) add({ui(room_, {.centerX = 0, .centerY = 0})});
  room_->setVisible(false);
  room_->setTextFormat(format);
  room_->setText(label());
}

void Button::setTrimLabelByWidth(int32_t width) {
  if (trimLabelByWidth_ == width) return;
  trimLabelByWidth_ = width;
  if (label().empty()) return;
  int32_t taken = inner()->paddingLeft() + inner()->paddingRight() + (icons_.up ? icons_.up->width() : 0);
  labelDisplay_->setTrimWidth(width == 0 ? -1 : width - taken);
}

// ---- States

void Button::setIsEnabled(bool enabled) {
  if (isEnabled_ == enabled) return;
  isEnabled_ = enabled;
  updateLook();
}

void Button::setIsSelected(bool selected) {
  if (isSelected_ == selected) return;
  isSelected_ = selected;
  updateLook();
  dispatch(rt::Event::CHANGE);
}

void Button::setIsDown(bool down) {
  if (isDown_ == down) return;
  isDown_ = down;
  updateLook();
}

// ---- Appearance

template <class T>
const rt::Ref<T>& Button::present(const Looks<T>& looks) const {
  const rt::Ref<T>& own = !isEnabled_ ? looks.disabled : showsDown() ? looks.down : looks.up;
  return own ? own : looks.up;
}

void Button::updateLook() {
  updateBackground();
  updateTextFormat();
  updateIcon();
}

void Button::updateBackground() {
  setBackgroundSkin(present(skins_));
  inner()->setTopDp(showsDown() ? downOffsetY_ : upOffsetY_);
  if (backgroundSkin()) backgroundSkin()->setAlpha(alpha());
}

void Button::updateTextFormat() { labelDisplay_->setTextFormat(present(textFormats_)); }

void Button::updateIcon() {
  const rt::Ref<DisplayObject>& icon = present(icons_);
  iconContainer_->removeAllChildren();
  if (!icon) return;
  iconContainer_->addChild(icon);
  icon->setAlpha(alpha());
}

void Button::setUpSkin(const rt::Ref<DisplayObject>& skin) {
  skins_.up = skin;
  updateBackground();
}
void Button::setDownSkin(const rt::Ref<DisplayObject>& skin) {
  skins_.down = skin;
  updateBackground();
}
void Button::setDisabledSkin(const rt::Ref<DisplayObject>& skin) {
  skins_.disabled = skin;
  updateBackground();
}

void Button::setUpIcon(const rt::Ref<DisplayObject>& icon) {
  icons_.up = icon;
  updateIcon();
}
void Button::setIcon(const rt::Ref<SubTexture>& texture) { setUpIcon(rt::make<Image>(texture)); }
void Button::setDownIcon(const rt::Ref<DisplayObject>& icon) {
  icons_.down = icon;
  updateIcon();
}
void Button::setDisabledIcon(const rt::Ref<DisplayObject>& icon) {
  icons_.disabled = icon;
  updateIcon();
}

void Button::setUpTextFormat(const rt::Ref<ZeltoTextFormat>& format) {
  textFormats_.up = format;
  updateTextFormat();
}
void Button::setDownTextFormat(const rt::Ref<ZeltoTextFormat>& format) {
  textFormats_.down = format;
  updateTextFormat();
}
void Button::setDisabledTextFormat(const rt::Ref<ZeltoTextFormat>& format) {
  textFormats_.disabled = format;
  updateTextFormat();
}

void Button::setUpOffsetY(int32_t dp) {
  if (upOffsetY_ == dp) return;
  upOffsetY_ = dp;
  updateBackground();
}
void Button::setDownOffsetY(int32_t dp) {
  if (downOffsetY_ == dp) return;
  downOffsetY_ = dp;
  updateBackground();
}

void Button::setLayers(int32_t content, int32_t icon, int32_t label) {
  inner()->setLayer(content);
  iconContainer_->setLayer(icon);
  labelDisplay_->setLayer(label);
}

// ---- Touches and reuse

void Button::touchBegan() {
  if (!isEnabled_) return;
  logTouch("down");
  isToggleOutside = false;
  setIsDown(true);
}

void Button::touchEnd(bool inside) {
  if (isEnabled_) logTouch("up");
  setIsDown(false);
  if (!isEnabled_) {
    dispatch<ButtonEvent>(ButtonEvent::CLICK_DISABLED);
    return;
  }
  if (isToggle_ && (inside || isToggleOutside)) setIsSelected(!isSelected_);
  if (!inside) return;
  if (clickStatCallback) clickStatCallback(*this);
  dispatch(rt::MouseEvent::CLICK);
}

void Button::logTouch(std::string_view phase) const {
  log(std::string(phase) + " " + (label().empty() ? "null" : label()));
}

void Button::reset() {
  setLabel({});
  setStatName({});
  const auto resetNode = [](Node* node) {
    if (auto* resetable = dynamic_cast<IResetable*>(node)) resetable->reset();
  };
  resetNode(present(icons_).get());
  resetNode(backgroundSkin());
}

}  // namespace ui
