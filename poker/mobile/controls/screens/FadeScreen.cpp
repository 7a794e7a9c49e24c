#include "poker/mobile/controls/screens/FadeScreen.h"

#include "poker/mobile/I.h"
#include "poker/mobile/resources/Assets.h"

namespace poker {

void FadeScreen::describe(rt::Members<FadeScreen>& members) {
  members.property<&FadeScreen::gradientAlpha, &FadeScreen::setGradientAlpha>("gradientAlpha");
}

void FadeScreen::assemble() {
  Group::assemble();
  gradient_ = I::assets->black_transition();
  point_ = rt::make<ui::SubTexture>(gradient_->atlasTexture, gradient_->x, gradient_->y, 0, 0);
  add({ui(background_, {.wide = 100, .high = 100}).image(point_)});
  tween_ = rt::make<ui::Tween>(this, "gradientAlpha", 0, 1, 400, 0, rt::make<ui::Linear>(0, 0.5));
  setIncludeAndVisible(false);
  FadeScreen::setGradientAlpha(0);
}

void FadeScreen::setGradientAlpha(double alpha) {
  gradientAlpha_ = alpha;
  point_->setParams(gradient_->x, gradient_->y, 0, 0, 0, 0, gradient_->width * alpha, 0.5);
  background_->checkTexture();
  background_->setWasChanged(true);
}

void FadeScreen::fadeIn(const ui::Completion& onComplete) {
  setIncludeAndVisible(true);
  fade(0, 1, {this, &FadeScreen::inTweenComplete}, onComplete);
}

void FadeScreen::fadeOut(const ui::Completion& onComplete) {
  fade(gradientAlpha_, 0, {this, &FadeScreen::onFadedOut}, onComplete);
}

void FadeScreen::fade(double from, double to, const ui::Completion& own, const ui::Completion& onComplete) {
  tween_->stop();
  tween_->setStartValue(from);
  tween_->setEndValue(to);
  tween_->clearCompleteFunctions();
  tween_->addCompleteFunction(own);
  if (onComplete) tween_->addCompleteFunction(onComplete);
  tween_->start();
}

void FadeScreen::onFadedOut() {
  setIncludeAndVisible(false);
  outTweenComplete();
}

void FadeScreen::preRender(int time) {
  tween_->render(time);
  Group::preRender(time);
}

}  // namespace poker
