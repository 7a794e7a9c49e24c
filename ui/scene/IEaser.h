#pragma once

#include "runtime/Object.h"

namespace ui {

// Shapes the progress of a tween.
class IEaser : public rt::Object {
 public:
  // Returns the eased progress. `progress` is linear, from 0 at the start to 1 at the end.
  virtual double ease(double progress) const = 0;
};

}  // namespace ui
