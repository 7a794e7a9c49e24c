#pragma once

#include <string>

#include "runtime/stage/Container.h"

namespace poker {

// A few words that slide in at the top of the load screen and fade away after five seconds.
class Toast : public rt::Container {
  RT_CLASS(Toast, rt::Container)
 public:
  // The sizes are the parent's.
  Toast(int parentWidth, int parentHeight) : parentWidth_(parentWidth), parentHeight_(parentHeight) {}

  void show(const std::string& text);  // once, as soon as the parent has it

 private:
  void onFrame();

  int parentWidth_;
  int parentHeight_;
  int64_t startTime_ = 0;
};

}  // namespace poker
