#pragma once

#include "runtime/stage/Stage.h"

namespace rt {
class TouchEvent;
}

namespace core {

// The browser keeps the mouse wheel for the page that hosts the game, and doesn't tell when the mouse leaves it. So the
// page passes both on, by "scrollMe" and "mouseLeave", and they become events of the display list.
class JSMouseWheel : public rt::Object {
  RT_CLASS(JSMouseWheel, rt::Object)
 public:
  static void init(rt::Container* root);
  static void deinit();

  static inline bool SUPPORT_EXTERNAL = true;  // without it the page gets 0 and nothing happens

  explicit JSMouseWheel(rt::Container* root) : rootVisual_(root), stage_(root->stage()) {}

 protected:
  void assemble() override;

 private:
  void onMouse(rt::TouchEvent& event);
  int scrollMe(double delta);  // 1 when something lies under the mouse
  int mouseLeave(rt::Arguments arguments);
  rt::Point beyondEdge() const;
  void stop();

  rt::Ref<rt::Container> rootVisual_;
  rt::Ref<rt::Stage> stage_;                 // hears of the mouse where nothing of the display list is, too
  rt::Weak<rt::DisplayObject> mouseTarget_;  // the object under the mouse
  rt::Point mouse_;                          // on the stage
};

}  // namespace core
