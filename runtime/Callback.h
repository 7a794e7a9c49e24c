#pragma once

#include <cstring>

#include "runtime/Class.h"

namespace rt {

// A function to call back, comparable so that it can be taken back: an object and one of its member functions, with
// typed arguments, or a function value. It watches the object; once that is gone, calls give nothing.
//
//   External::subscribe(External::AIR_MODULE_GET, {this, &ExternalManager::moduleOf});
class Callback {
 public:
  template <class T, class M>
  Callback(T* object, M method) : object_(object), watched_(object) {
    static_assert(sizeof method <= sizeof method_);
    std::memcpy(method_, &method, sizeof method);
    object->markHandler();
    invoke_ = [](Object* owner, const void* bytes, Arguments arguments) -> Value {
      M call{};
      std::memcpy(&call, bytes, sizeof call);
      using Apply = detail::Signature<M>;
      if constexpr (std::is_void_v<typename Apply::Result>) {
        Apply::apply(static_cast<T&>(*owner), call, arguments);
        return {};
      } else {
        return toValue(Apply::apply(static_cast<T&>(*owner), call, arguments));
      }
    };
  }
  Callback(const Ref<Function>& function) : function_(function) {}

  Value operator()(Arguments arguments = {}) const {
    if (function_) return Ref<Function>(function_)->call(arguments);
    Ref<Object> owner = watched_.lock();
    return owner ? invoke_(owner.get(), method_, arguments) : Value();
  }
  bool isAlive() const noexcept { return function_ || watched_.get(); }
  bool operator==(const Callback& other) const noexcept {
    return object_ == other.object_ && function_ == other.function_ && invoke_ == other.invoke_ &&
           std::memcmp(method_, other.method_, sizeof method_) == 0;
  }

 private:
  const Object* object_ = nullptr;  // for comparison only
  Weak<Object> watched_;
  Ref<Function> function_;
  char method_[2 * sizeof(void*)] = {};
  Value (*invoke_)(Object*, const void*, Arguments) = nullptr;
};

}  // namespace rt
