#pragma once

#include "ui/controls/Button.h"

namespace ui {

// The part of a slider that is dragged. It tells its slider by `Event::CHANGE` while it is, and says `TOUCH_END` when
// it is let go. Where it goes is the slider's affair.
class SliderThumb : public Button {
  RT_CLASS(SliderThumb, Button)
 public:
  static constexpr const char* TOUCH_END = "touchEnd";

  // The slider's value, for thumbs that show it.
  double value() const { return value_; }
  virtual void setValue(double value) { value_ = value; }

  // From the pointer to the thumb's corner, in pixels. It stays the same for a whole drag.
  int32_t xOffsetMouse() const { return xOffsetMouse_; }
  int32_t yOffsetMouse() const { return yOffsetMouse_; }
  // From now on the thumb's centre is under the pointer.
  void updateMyMouseOffset() { xOffsetMouse_ = -width() / 2; }

  // A drag is the thumb's own, also inside what scrolls or turns pages.
  bool interactionInProgress() const override { return isDragged_; }
  int interactionPriority() const override { return isEnabled() ? 2 : 0; }

  void touchBegan() override;
  void touchMove() override;
  void touchEnd(bool inside) override;

 protected:
  virtual void updateMouseOffset();

  int32_t xOffsetMouse_ = 0;
  int32_t yOffsetMouse_ = 0;

 private:
  double value_ = 0;
  bool isDragged_ = false;
};

}  // namespace ui
