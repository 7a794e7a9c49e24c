#pragma once

#include "runtime/Class.h"

namespace ui {

class SoundManager : public rt::Object {
  RT_CLASS(SoundManager, Object)
};

}  // namespace ui
