#pragma once

#include "runtime/Class.h"

namespace ui {

// Makes timeline clips.
class AnimationManager : public rt::Object {
  RT_CLASS(AnimationManager, Object)
};

}  // namespace ui
