#pragma once

#include "runtime/Value.h"

namespace core::eval {

// The variables of a run or of a function's call, and the scope around them.
//
// Scopes and the functions made in them hold each other, so that counting references alone never frees them. `collect`
// finds those that nothing outside holds. It runs after each script, and later as long as there are scopes left.
class Scope : public rt::Map {
 public:
  explicit Scope(rt::Ref<Scope> outer = nullptr);
  ~Scope() override;

  Scope* outer() const { return outer_.get(); }

  static void collect();
  static size_t alive();

 private:
  rt::Ref<Scope> outer_;
};

}  // namespace core::eval
