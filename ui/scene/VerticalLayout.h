#pragma once

#include "ui/scene/LayoutBase.h"

namespace ui {

// A column. Children with a percent height share what the others leave free.
class VerticalLayout : public LayoutBase {
  RT_CLASS(VerticalLayout, LayoutBase)
 public:
  void layoutUp() override;
  void layoutDown() override;

 private:
  // Of the last measuring.
  int32_t totalFixedHeight_ = 0;
  int32_t totalGapHeight_ = 0;
  int32_t totalPercentHeight_ = 0;
};

}  // namespace ui
