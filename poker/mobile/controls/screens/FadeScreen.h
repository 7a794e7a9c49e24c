#pragma once

#include "ui/scene/Group.h"
#include "ui/scene/Image.h"
#include "ui/scene/Tween.h"

namespace poker {

// Darkens the whole screen and lights it up again. It is one quad of the common atlas that moves along a strip from
// clear to black. A fade that another one interrupts never calls back.
class FadeScreen : public ui::Group {
  RT_CLASS(FadeScreen, Group)
 public:
  static void describe(rt::Members<FadeScreen>& members);

  virtual void fadeIn(const ui::Completion& onComplete = {});  // always from clear
  virtual void fadeOut(const ui::Completion& onComplete = {});
  bool isOn() const { return visible() && includeInLayout() && gradientAlpha_ == 1; }  // all black

  double gradientAlpha() const { return gradientAlpha_; }
  virtual void setGradientAlpha(double alpha);

  void preRender(int time) override;
  using Resting = FadeScreen;

 protected:
  void assemble() override;
  virtual void inTweenComplete() {}
  virtual void outTweenComplete() {}

 private:
  void fade(double from, double to, const ui::Completion& own, const ui::Completion& onComplete);
  void onFadedOut();

  rt::Ref<ui::SubTexture> gradient_;
  rt::Ref<ui::SubTexture> point_;  // of the strip
  rt::Ref<ui::Image> background_;
  rt::Ref<ui::Tween> tween_;
  double gradientAlpha_ = 0;
};

}  // namespace poker
