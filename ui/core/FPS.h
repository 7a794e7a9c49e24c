#pragma once

#include "runtime/Event.h"

namespace ui {

// Counts the frames of each second.
class FPS : public rt::Object {
 public:
  void start();
  void stop();
  int fps() const { return fps_; }  // of the last full second; 0 during the first

 private:
  void onEnterFrame();

  int64_t windowStart_ = 0;
  int count_ = 0;
  int fps_ = 0;
};

}  // namespace ui
