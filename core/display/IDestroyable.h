#pragma once

namespace core {

// Interface of objects that stop listening to others and release their resources in `destroy`, which may be called
// twice.
class IDestroyable {
 public:
  virtual void destroy() = 0;

 protected:
  ~IDestroyable() = default;
};

}  // namespace core
