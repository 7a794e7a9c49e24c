#include "ui/controls/Radio.h"

#include <stdexcept>

#include "ui/controls/ToggleGroup.h"

namespace ui {

void Radio::assemble() {
  Button::assemble();
  Button::setIsToggle(true);
}

void Radio::setIsToggle(bool /*toggle*/) { throw std::logic_error("Radio isToggle must always be true."); }

void Radio::setToggleGroup(ToggleGroup* group) {
  if (toggleGroup_ == group) return;
  if (ToggleGroup* former = std::exchange(toggleGroup_, group)) former->removeItem(this);
  if (group && !group->hasItem(this)) group->addItem(this);
}

void Radio::touchBegan() {
  if (toggleGroup_ && toggleGroup_->isSelectionRequired() && isSelected()) return;
  Button::touchBegan();
}

}  // namespace ui
