#pragma once

#include "ui/scene/LayoutBase.h"

namespace ui {

// A row. Children with a percent width share what the others leave free. Unlike a column it drops the fractions of
// their shares and goes on from the share, not from the width that a child's limits make of it.
class HorizontalLayout : public LayoutBase {
  RT_CLASS(HorizontalLayout, LayoutBase)
 public:
  void layoutUp() override;
  void layoutDown() override;

 private:
  // Of the last measuring.
  int32_t totalFixedWidth_ = 0;
  int32_t totalGapWidth_ = 0;
  int32_t totalPercentWidth_ = 0;
};

}  // namespace ui
