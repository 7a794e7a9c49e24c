#include "poker/mobile/controls/pictures/AnimatedCircles.h"

#include "ui/scene/ExtendedTween.h"

namespace poker {

void AnimatedCircles::assemble() {
  Group::assemble();
  ui::TweenList tweens;
  for (auto& field : circles_) {
    add({ui(field)});
    field->setVisible(false);
    Circle* circle = field.get();
    auto tween = rt::make<ui::ExtendedTween>(
        circle, ui::ExtendedTween::Properties{{"scale", 0.2, 1.2}, {"alpha", 1, 0}}, DURATION,
        static_cast<double>(tweens.size()) * SMALL_DELAY, rt::make<ui::Linear>(0, 1));
    tween->setStartFunction([circle] { circle->setVisible(true); });
    tween->addCompleteFunction([circle] { circle->setVisible(false); });
    tweens.push_back(tween);
  }
  burst_ = rt::make<ui::ParallelTween>(std::move(tweens));
}

void AnimatedCircles::setQuarter(const rt::Ref<ui::SubTexture>& quarter) {
  for (const auto& circle : circles_) circle->setQuarter(quarter);
}

void AnimatedCircles::startAnimation(const ui::Completion& onComplete) {
  stopAnimation();
  if (onComplete) burst_->addCompleteFunction(onComplete);
  burst_->start();
}

void AnimatedCircles::stopAnimation() {
  burst_->stop();
  burst_->clearCompleteFunctions();
}

void AnimatedCircles::preRender(int time) {
  burst_->render(time);
  Group::preRender(time);
}

}  // namespace poker
