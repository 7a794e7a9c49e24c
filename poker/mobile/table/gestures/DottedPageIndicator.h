#pragma once

#include "ui/controls/PageIndicatorBase.h"
#include "ui/controls/ToggleGroup.h"

namespace poker {

// Shows a dot for each page.
class DottedPageIndicator : public ui::PageIndicatorBase {
  RT_CLASS(DottedPageIndicator, PageIndicatorBase)
 protected:
  void assemble() override;
  void updateMax() override;
  void updateCurrent() override;

 private:
  rt::Ref<ui::ToggleGroup> toggleGroup_ = rt::make<ui::ToggleGroup>();
};

}  // namespace poker
