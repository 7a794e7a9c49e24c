#pragma once

#include "tools/gallery/Theme.h"
#include "ui/controls/PageIndicatorBase.h"
#include "ui/scene/HorizontalLayout.h"

namespace gallery {

// A dot for each page.
class PageDots : public ui::PageIndicatorBase {
  RT_CLASS(PageDots, PageIndicatorBase)
 private:
  rt::Ref<ui::LayoutBase> getLayout() override { return rt::make<ui::HorizontalLayout>(); }
  void updateMax() override { updateCurrent(); }
  void updateCurrent() override {
    removeAllChildren();
    for (int32_t i = 0; i < max(); ++i) addChild(icon(i == current() ? "radioOn" : "radio"));
  }
};

}  // namespace gallery
