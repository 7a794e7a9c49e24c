#pragma once

#include "ui/scene/Group.h"

namespace ui {

// The track of a slider: the background skin is the empty track, over which a part of the fill is seen.
class SliderProgressBar : public Group {
  RT_CLASS(SliderProgressBar, Group)
 public:
  enum class Direction : uint8_t { Horizontal, Vertical };

  // Horizontally the fill is seen from the left, vertically from the bottom.
  Direction direction() const { return direction_; }
  void setDirection(Direction direction);
  double progress() const { return progress_; }  // 0 to 1
  void setProgress(double progress);

  DisplayObject* fillSkin() const { return fillSkin_.get(); }
  void setFillSkin(const rt::Ref<DisplayObject>& skin);

  void validateDown() override;

 private:
  rt::Ref<DisplayObject> fillSkin_;
  double progress_ = 0;
  Direction direction_ = Direction::Horizontal;
};

}  // namespace ui
