#pragma once

#include "runtime/Class.h"

namespace ui {

class AccelerometerManager : public rt::Object {
  RT_CLASS(AccelerometerManager, Object)
};

}  // namespace ui
