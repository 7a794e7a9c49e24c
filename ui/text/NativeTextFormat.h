#pragma once

#include <vector>

#include "runtime/stage/DisplayObject.h"
#include "runtime/stage/TextFormat.h"

namespace ui {

// How a text looks in a field of the platform.
struct NativeTextFormat {
  rt::TextFormat textFormat;
  std::vector<rt::Shadow> filters;
};

}  // namespace ui
