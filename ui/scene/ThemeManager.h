#pragma once

#include "runtime/Class.h"

namespace ui {

// Dresses nodes when they first reach the stage.
class ThemeManager : public rt::Object {
  RT_CLASS(ThemeManager, Object)
};

}  // namespace ui
