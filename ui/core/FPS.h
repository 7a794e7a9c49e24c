#pragma once

#include "runtime/Event.h"

namespace ui {

// Counts the frames of each second in which the clock of frames didn't rest.
class FPS : public rt::Object {
 public:
  void start();
  void stop();
  int fps() const { return fps_; }  // of the last full second; 0 during the first

 private:
  void onEnterFrame();

  double lastFrame_ = 0;
  double passed_ = 0;  // of the present second
  int count_ = 0;
  int fps_ = 0;
};

}  // namespace ui
