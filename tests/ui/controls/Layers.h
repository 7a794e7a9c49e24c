#pragma once

#include "tests/ui/controls/Finger.h"
#include "ui/controls/LockScreen.h"
#include "ui/controls/NotifyNavigator.h"
#include "ui/controls/PopupNavigator.h"

namespace ui {

// A scene with all its layers.
class LayersTest : public FingerTest {
 protected:
  LayersTest() {
    Scene::setOverlays<PopupNavigator, NotifyNavigator, LockScreen>();
    open(480, 320, 1);
  }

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
