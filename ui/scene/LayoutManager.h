#pragma once

#include "runtime/Class.h"

namespace ui {

// Settles pending sizes and positions.
class LayoutManager : public rt::Object {
  RT_CLASS(LayoutManager, Object)
 public:
  void validate() {}
};

}  // namespace ui
