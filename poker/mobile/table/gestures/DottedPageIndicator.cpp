#include "poker/mobile/table/gestures/DottedPageIndicator.h"

#include "poker/mobile/I.h"
#include "poker/mobile/resources/Assets.h"
#include "ui/controls/Radio.h"
#include "ui/scene/HorizontalLayout.h"

namespace poker {

void DottedPageIndicator::assemble() {
  PageIndicatorBase::assemble();
  setLayout(rt::make<ui::HorizontalLayout>());
  setHorizontalGapDp(5);
}

void DottedPageIndicator::updateMax() {
  while (numChildren() > std::max(max(), 0)) {
    toggleGroup_->removeItemAt(numChildren() - 1);
    removeChildAt(numChildren() - 1);
  }
  while (numChildren() < max()) {
    auto dot = rt::make<ui::Radio>();
    dot->setUpSkin(rt::make<ui::Image>(I::assets->asset_coachPageEmpty()));
    dot->setDownSkin(rt::make<ui::Image>(I::assets->asset_coachPageFull()));
    dot->setTouchable(false);
    addChild(dot);
    toggleGroup_->addItem(dot.get());
  }
}

void DottedPageIndicator::updateCurrent() {
  if (current() >= 0) toggleGroup_->setSelectedIndex(current());
}

}  // namespace poker
