#pragma once

#include "runtime/stage/Container.h"

namespace poker {

// What all buttons of the load screens do. Each draws its own look; whoever wants to know of taps listens for
// `rt::TouchEvent::TAP`, which comes from disabled ones, too.
class LoaderButton : public rt::Container {
  RT_CLASS(LoaderButton, rt::Container)
 public:
  bool disabled() const { return disabled_; }
  void setDisabled(bool value) { change(disabled_, value); }

 protected:
  void assemble() override;  // comes last in those of the subclasses

  bool down() const { return down_; }
  virtual void updateVisualState() {}

 private:
  void onTouchBegin() { change(down_, true); }
  void onTouchGone() { change(down_, false); }
  void change(bool& flag, bool value);

  bool down_ = false;
  bool disabled_ = false;
};

}  // namespace poker
