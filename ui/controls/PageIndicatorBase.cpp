#include "ui/controls/PageIndicatorBase.h"

#include <algorithm>

namespace ui {

void PageIndicatorBase::setMax(int32_t count) {
  if (max_ == count) return;
  max_ = count;
  updateMax();
  if (max_ <= 0 || current_ >= max_) setCurrent(max_ - 1);
}

void PageIndicatorBase::setCurrent(int32_t page) {
  page = std::max(-1, std::min(page, max_ - 1));
  if (current_ == page) return;
  current_ = page;
  updateCurrent();
  dispatch(rt::Event::CHANGE);
}

}  // namespace ui
