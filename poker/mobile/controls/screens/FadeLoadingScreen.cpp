#include "poker/mobile/controls/screens/FadeLoadingScreen.h"

#include "poker/mobile/theme/Fonts.h"
#include "ui/scene/VGroup.h"

namespace poker {

void FadeLoadingScreen::assemble() {
  FadeScreen::assemble();
  add({
      ui<ui::VGroup>({.centerX = 0, .centerY = 0, .gap = 5, .align = ui::Align::Center})
          .add({
              ui(loadingClip_),
              ui(label_).font(Fonts::FONT_12),
          }),
  });
  loadingClip_->stop();
  label_->setVisible(false);
  setGradientAlpha(0);
}

void FadeLoadingScreen::setMessage(std::string_view message) {
  label_->setText(message);
  label_->setVisible(!message.empty());
}

void FadeLoadingScreen::fadeIn(const ui::Completion& onComplete) {
  log("fadeIn()");
  FadeScreen::fadeIn(onComplete);
  loadingClip_->play();
}

void FadeLoadingScreen::fadeOut(const ui::Completion& onComplete) {
  log("fadeOut()");
  FadeScreen::fadeOut(onComplete);
  loadingClip_->play();
}

void FadeLoadingScreen::setGradientAlpha(double alpha) {
  FadeScreen::setGradientAlpha(alpha);
  if (!label_) return;
  loadingClip_->setAlpha(alpha);
  label_->setAlpha(alpha);
}

void FadeLoadingScreen::inTweenComplete() { log("inTweenComplete()"); }

void FadeLoadingScreen::outTweenComplete() {
  log("outTweenComplete()");
  loadingClip_->stop();
  setMessage({});
}

}  // namespace poker
