#pragma once

#include "runtime/Value.h"

namespace poker {

// An item of a list that the player can sort. Each list numbers its fields.
class ISortable {
 public:
  virtual rt::Value getSortFieldValue(int32_t field) const = 0;

 protected:
  ~ISortable() = default;
};

}  // namespace poker
