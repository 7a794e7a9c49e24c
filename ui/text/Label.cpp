#include "ui/text/Label.h"

namespace ui {

void Label::assemble() {
  InstanceGroup::assemble();
  setIsCachingOn(false);
}

void Label::setText(std::string_view text) {
  if (text_ == text) return;
  text_ = text;
  if (textRenderer_) textRenderer_->setText(text);
}

void Label::setTextFormat(const rt::Ref<ZeltoTextFormat>& format) {
  if (textFormat_ == format) return;
  textFormat_ = format;
  if (textRenderer_) textRenderer_->setTextFormat(format);
}

void Label::setFont(const std::string& fontName, uint32_t color, TextAlign align) {
  setTextFormat(rt::make<ZeltoTextFormat>(fontName, color, 1, align));
}

void Label::setMultiline(bool multiline) {
  if (multiline_ == multiline) return;
  multiline_ = multiline;
  if (textRenderer_) textRenderer_->setMultiline(multiline);
}

void Label::setMaxLines(uint32_t lines) {
  if (maxLines_ == lines) return;
  maxLines_ = lines;
  if (textRenderer_) textRenderer_->setMaxLines(lines);
}

void Label::setTrimWidth(int32_t width) {
  if (trimWidth_ == width) return;
  trimWidth_ = width;
  if (textRenderer_) textRenderer_->setTrimWidth(width);
}

void Label::setTrimByParent(bool trim) {
  if (trimByParent_ == trim) return;
  trimByParent_ = trim;
  if (textRenderer_) textRenderer_->setTrimByParent(trim);
}

void Label::setSnapTrimToSpace(bool snap) {
  if (snapTrimToSpace_ == snap) return;
  snapTrimToSpace_ = snap;
  if (textRenderer_) textRenderer_->setSnapTrimToSpace(snap);
}

void Label::setTextRenderer(const rt::Ref<BaseTextRenderer>& renderer) {
  if (textRenderer_) textRenderer_->removeFromParent();
  textRenderer_ = renderer;
  if (!renderer) return;
  renderer->setAlpha(alpha());
  renderer->setTextFormat(textFormat_);
  renderer->setMultiline(multiline_);
  renderer->setMaxLines(maxLines_);
  renderer->setTrimWidth(trimWidth_);
  renderer->setTrimByParent(trimByParent_);
  renderer->setSnapTrimToSpace(snapTrimToSpace_);
  renderer->setPercentWidth(100);
  renderer->setPercentHeight(100);
  renderer->setText(text_);
  addChild(renderer);
}

void Label::dispose() {
  InstanceGroup::dispose();
  textFormat_ = nullptr;
}

}  // namespace ui
