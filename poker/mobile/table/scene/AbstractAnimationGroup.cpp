#include "poker/mobile/table/scene/AbstractAnimationGroup.h"

#include "poker/mobile/resources/Animations.h"
#include "ui/core/AssetManager.h"
#include "ui/core/ZeltoUI.h"
#include "ui/scene/AnimationManager.h"

namespace poker {

rt::Ref<ui::SubTexture> AbstractAnimationGroup::texture(const char* name) {
  return ui::ZeltoUI::instance->assetManager()->getTexture(name);
}

void AbstractAnimationGroup::addPart(const std::string& name, const rt::Ref<ui::SubTexture>& texture) {
  const rt::Ref<ui::Image> image = ui<ui::Image>().image(texture);
  addPart(name, rt::Ref<DisplayObject>(image));
}

void AbstractAnimationGroup::addPart(const std::string& name, const rt::Ref<DisplayObject>& part) {
  part->setIncludeAndVisible(false);
  addChild(part);
  parts_.push_back({.name = name, .target = part});
}

void AbstractAnimationGroup::start(const std::function<void()>& callback) {
  if (animation_) animation_->destroy();
  callback_ = callback;
  const ui::AnimationManager& clips = *ui::ZeltoUI::instance->animationManager();
  animation_ = rt::make<ui::Animation>(clips.getAnimationScheme(linkage_, Animations::NY_ANIMATIONS), parts_);
  animation_->sourceDpi = sourceDpi_;
  animation_->listen(ui::AnimationEvent::FRAME_LABEL, this, &AbstractAnimationGroup::onFrameLabel);
  animation_->listen(ui::AnimationEvent::FINISH, this, &AbstractAnimationGroup::onFinish);
  animation_->start();
}

void AbstractAnimationGroup::destroy() {
  callback_ = nullptr;
  if (const auto playing = std::exchange(animation_, nullptr)) playing->destroy();
}

void AbstractAnimationGroup::onRemoveFromStage() {
  Group::onRemoveFromStage();
  destroy();
}

void AbstractAnimationGroup::onFinish() {
  animation_ = nullptr;
  if (const auto callback = std::exchange(callback_, nullptr)) callback();
}

void AbstractAnimationGroup::onLabel(const std::string& label) {
  dispatch<ui::AnimationEvent>(ui::AnimationEvent::FRAME_LABEL, label);
}

void AbstractAnimationGroup::preRender(int time) {
  if (const auto playing = animation_) {
    playing->render();
    ui::ZeltoUI::wake();
  }
  Group::preRender(time);
}

}  // namespace poker
