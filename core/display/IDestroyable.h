#pragma once

namespace core {

// Lets go of whatever it listens to and holds. It may be told so twice.
class IDestroyable {
 public:
  virtual void destroy() = 0;

 protected:
  ~IDestroyable() = default;
};

}  // namespace core
