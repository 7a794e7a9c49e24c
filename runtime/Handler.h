#pragma once

#include <cstring>

#include "runtime/Value.h"

namespace rt {

// Whom to call back: an object and one of its member functions, or a function value. Two that call the same are equal,
// so that one can be taken back. It watches the object and falls silent with it; a function value it owns.
//
// A `Listener` is called with an event, a `Callback` with values.
class Handler {
 public:
  // Whether there is still somebody to call.
  bool isAlive() const noexcept { return function_ || watched_.get(); }
  bool operator==(const Handler& other) const noexcept {
    return object_ == other.object_ && function_ == other.function_ && invoke_ == other.invoke_ &&
           std::memcmp(method_, other.method_, sizeof method_) == 0;
  }

 protected:
  using Invoke = void (*)();  // a subclass gives it its own arguments

  template <class M>
  Handler(Object* object, M method, Invoke invoke) : object_(object), watched_(object), invoke_(invoke) {
    static_assert(sizeof method <= sizeof method_);
    std::memcpy(method_, &method, sizeof method);
    object->markHandler();
  }
  Handler(const Ref<Function>& function) : function_(function) {}

  template <class M>
  static M methodIn(const void* bytes) {
    M method{};
    std::memcpy(&method, bytes, sizeof method);
    return method;
  }

  const Object* object_ = nullptr;  // for comparison only
  Weak<Object> watched_;
  Ref<Function> function_;
  char method_[2 * sizeof(void*)] = {};
  Invoke invoke_ = nullptr;
};

}  // namespace rt
