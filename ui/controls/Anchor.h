#pragma once

#include "ui/scene/Group.h"

namespace ui {

// A point of the layout, 1 dp wide and high, for what is drawn around it.
class Anchor : public Group {
  RT_CLASS(Anchor, Group)
 protected:
  void assemble() override {
    Group::assemble();
    setSizeDp(1, 1);
  }
};

}  // namespace ui
