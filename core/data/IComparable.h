#pragma once

#include "runtime/Value.h"

namespace core {

class IComparable {
 public:
  virtual bool equalsTo(const rt::Value& other) const = 0;  // by value

 protected:
  ~IComparable() = default;
};

}  // namespace core
