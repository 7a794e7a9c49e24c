#include "ui/scene/Animation.h"

#include "runtime/Number.h"
#include "ui/core/dpi.h"
#include "ui/scene/IScale.h"
#include "ui/scene/Scale3ImageHor.h"
#include "ui/scene/Scale3ImageVer.h"
#include "ui/scene/Scale9Image.h"

namespace ui {

std::string AnimationEvent::toString() const {
  std::string text = Event::toString();
  text.insert(text.size() - 1, " frameLabel=\"" + frameLabel + "\"");
  return text;
}

Animation::Animation(const rt::Ref<rt::ClipType>& scheme, std::vector<Target> targets, bool loop)
    : scheme_(scheme), targets_(std::move(targets)), loop_(loop) {}

void Animation::makeClip() {
  if (clip_) return;
  clip_ = rt::make<rt::Clip>(scheme_);
  clip_->stop();
}

void Animation::start() {
  makeClip();
  isPlaying_ = true;
  processFrame();
}

void Animation::gotoFrame(int frame) {
  makeClip();
  clip_->gotoAndStop(frame);
  processFrame();
}

void Animation::gotoFrame(std::string_view label) {
  makeClip();
  clip_->gotoAndStop(label);
  processFrame();
}

void Animation::destroy() {
  stop();
  clip_ = nullptr;
}

void Animation::render() {
  if (!isPlaying_ || !clip_) return;
  if (clip_->currentFrame() < clip_->totalFrames()) {
    clip_->nextFrame();
  } else if (loop_) {
    clip_->gotoAndStop(1);
    dispatch<AnimationEvent>(AnimationEvent::LOOP);
  } else {
    stop();
    dispatch<AnimationEvent>(AnimationEvent::FINISH);
    return;
  }
  if (!clip_) return;  // a listener destroyed the animation
  processFrame();
  if (const std::string* label = clip_->currentFrameLabel()) {
    dispatch<AnimationEvent>(AnimationEvent::FRAME_LABEL, *label);
  }
}

void Animation::processFrame() {
  for (const Target& target : targets_) {
    rt::Ref<DisplayObject> node = target.target.lock();
    if (!node || target.name != MAIN_CONTAINER_KEYWORD) continue;
    if (const rt::DisplayObject* size = clip_->childByName(SIZE_KEYWORD)) {
      node->setWidthDp(rt::toInt32(size->width() / sourceDpi));
      node->setHeightDp(rt::toInt32(size->height() / sourceDpi));
    }
  }
  for (const Target& target : targets_) {
    rt::Ref<DisplayObject> node = target.target.lock();
    if (!node) continue;
    const rt::DisplayObject* part = clip_->childByName(target.name);
    if (part) apply(*part, target, *node);
    node->setIncludeAndVisible(part != nullptr);
  }
}

void Animation::apply(const rt::DisplayObject& part, const Target& target, DisplayObject& node) const {
  auto pixels = [this](double length) { return rt::toInt32(length / sourceDpi * dpi); };
  if (target.usePosition.value_or(usePosition)) {
    node.setLeft(pixels(part.x()));
    node.setTop(pixels(part.y()));
  }
  if (target.useAlpha.value_or(useAlpha)) node.setAlpha(part.alpha());
  if (target.useScale.value_or(useScale)) {
    if (auto* scaled = dynamic_cast<IScale*>(&node)) {
      scaled->setScaleX(part.scaleX());
      scaled->setScaleY(part.scaleY());
    }
  }
  if (target.useSize.value_or(useSize)) {
    bool isNineSlice = dynamic_cast<Scale9ImageBase*>(&node) != nullptr;
    if (isNineSlice || dynamic_cast<Scale3ImageHorBase*>(&node)) node.setWidth(pixels(part.width()));
    if (isNineSlice || dynamic_cast<Scale3ImageVerBase*>(&node)) node.setHeight(pixels(part.height()));
  }
}

}  // namespace ui
