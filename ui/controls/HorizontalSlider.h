#pragma once

#include "ui/controls/SliderBase.h"

namespace ui {

class HorizontalSlider : public SliderBase {
  RT_CLASS(HorizontalSlider, SliderBase)
 protected:
  rt::Ref<SliderProgressBar> getProgressBar() override;
  void update() override;
  void onThumbChange() override;
};

}  // namespace ui
