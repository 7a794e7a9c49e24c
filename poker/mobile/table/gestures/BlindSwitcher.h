#pragma once

#include <array>

#include "ui/scene/Tween.h"
#include "ui/scene/VGroup.h"
#include "ui/text/Label.h"

namespace poker {

// The blinds among which a gesture of two fingers chooses: the higher ones, those of this table, the lower ones. Their
// column runs below a fixed mark, and what stands there is what letting go chooses.
class BlindSwitcher : public ui::Group {
  RT_CLASS(BlindSwitcher, Group)
 public:
  static constexpr size_t COUNT = 3;
  static constexpr const char* EMPTY_LABEL_TEXT = " ";  // no blinds there
  static constexpr int32_t SLIDE_DURATION = 500;        // milliseconds
  static void describe(rt::Members<BlindSwitcher>& members);

  // The small ones; not a number where there are none.
  void updateValues(double higher, double current, double lower);
  const std::string& text(size_t index) const { return labels_[index]->text(); }
  size_t selected() const;

  // Downwards is positive. At `max` the next blinds have arrived at the mark.
  double max() const { return max_; }
  void setMax(double max);
  double slideProgress() const { return progress_; }
  void setSlideProgress(double progress);
  void startSlideAnimation(double target, const ui::Completion& onComplete = {});
  void stopSlideAnimation() { slide_->stop(); }

  void preRender(int time) override;
  using Resting = BlindSwitcher;

 private:
  void assemble() override;
  void updateSlide();
  double part() const;  // of the way to the next blinds

  std::array<rt::Ref<ui::Label>, COUNT> labels_;
  rt::Ref<ui::VGroup> column_;
  rt::Ref<ui::Tween> slide_;
  double max_ = 1;
  double progress_ = 0;
};

}  // namespace poker
