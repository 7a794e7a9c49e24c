#include "ui/scene/Animation.h"

#include <algorithm>
#include <cmath>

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
    : scheme_(scheme ? scheme : rt::make<rt::ClipType>()), loop_(loop) {
  for (Target& target : targets) {
    const rt::ClipType::Child* track = scheme_->child(target.name);
    const rt::ClipType::Child* size = target.name == MAIN_CONTAINER_KEYWORD ? scheme_->child(SIZE_KEYWORD) : nullptr;
    auto* scaled = dynamic_cast<IScale*>(target.target.get());
    parts_.push_back({std::move(target), track, size, scaled});
  }
}

void Animation::start() {
  isPlaying_ = true;
  if (frame_ == 0) frame_ = 1;
  processFrame();
}

void Animation::gotoFrame(int frame) {
  frame_ = std::clamp(frame, 1, scheme_->frames);
  processFrame();
}

void Animation::gotoFrame(std::string_view label) {
  const auto found = std::ranges::find(scheme_->labels, label, &rt::ClipType::Label::name);
  gotoFrame(found == scheme_->labels.end() ? frame_ : found->frame);
}

void Animation::destroy() {
  stop();
  frame_ = 0;
}

void Animation::render() {
  if (!isPlaying_) return;
  if (frame_ < scheme_->frames) {
    ++frame_;
  } else if (loop_) {
    frame_ = 1;
    dispatch<AnimationEvent>(AnimationEvent::LOOP);
  } else {
    stop();
    dispatch<AnimationEvent>(AnimationEvent::FINISH);
    return;
  }
  if (frame_ == 0) return;  // a listener destroyed the animation
  processFrame();
  const auto label = std::ranges::find(scheme_->labels, frame_, &rt::ClipType::Label::frame);
  if (label != scheme_->labels.end()) dispatch<AnimationEvent>(AnimationEvent::FRAME_LABEL, label->name);
}

void Animation::processFrame() {
  for (const Part& part : parts_) {
    const rt::Ref<DisplayObject> node = part.target.lock();
    if (!node) continue;
    if (part.size) {
      if (const rt::ClipType::Key now = part.size->at(frame_); now.present) {
        node->setWidthDp(rt::toInt32(part.size->width * std::abs(now.scaleX) / sourceDpi));
        node->setHeightDp(rt::toInt32(part.size->height * std::abs(now.scaleY) / sourceDpi));
      }
    }
    const rt::ClipType::Key now = part.track ? part.track->at(frame_) : rt::ClipType::Key{.present = false};
    if (now.present) apply(now, part, *node);
    node->setIncludeAndVisible(now.present);
  }
}

void Animation::apply(const rt::ClipType::Key& now, const Part& part, DisplayObject& node) const {
  auto pixels = [this](double length) { return rt::toInt32(length / sourceDpi * dpi); };
  if (part.usePosition.value_or(usePosition)) node.moveTo(pixels(now.x), pixels(now.y));
  if (part.useAlpha.value_or(useAlpha)) node.setAlpha(now.alpha);
  if (part.scaled && part.useScale.value_or(useScale)) {
    part.scaled->setScaleX(now.scaleX);
    part.scaled->setScaleY(now.scaleY);
  }
  if (part.useSize.value_or(useSize)) {
    const int32_t width = pixels(part.track->width * std::abs(now.scaleX));
    const int32_t height = pixels(part.track->height * std::abs(now.scaleY));
    const bool isNineSlice = dynamic_cast<Scale9ImageBase*>(&node) != nullptr;
    if (isNineSlice || dynamic_cast<Scale3ImageHorBase*>(&node)) node.setWidth(width);
    if (isNineSlice || dynamic_cast<Scale3ImageVerBase*>(&node)) node.setHeight(height);
  }
}

}  // namespace ui
