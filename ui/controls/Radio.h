#pragma once

#include "ui/controls/Button.h"

namespace ui {

class ToggleGroup;

// A button of a `ToggleGroup`. Where the group requires a selection, tapping the selected one leaves it selected.
class Radio : public Button {
  RT_CLASS(Radio, Button)
 public:
  ToggleGroup* toggleGroup() const { return toggleGroup_; }
  void setToggleGroup(ToggleGroup* group);  // leaves the former one

  void setIsToggle(bool toggle) override;  // throws
  void touchBegan() override;

 protected:
  void assemble() override;

 private:
  ToggleGroup* toggleGroup_ = nullptr;  // holds the radio, and lets go when it dies
};

}  // namespace ui
