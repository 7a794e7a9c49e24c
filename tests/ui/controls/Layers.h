#pragma once

#include "tests/ui/controls/Finger.h"

namespace ui {

// For what lies over the screens.
class LayersTest : public FingerTest {
 protected:
  PopupNavigator& popups() { return *root->scene()->popups(); }
  LockScreen& lockScreen() { return *root->scene()->lockScreen(); }

  // A screen-wide node that says "mouseDown" and "click".
  rt::Ref<Node> ground() {
    auto node = rt::make<Group>();
    node->place({.wide = 100, .high = 100});
    node->setTouchable(true);
    node->setTouchDispatcher(true);
    return show(node);
  }
};

}  // namespace ui
