#pragma once

#include <string>

namespace core {

// Something with an id.
class IIDUnit {
 public:
  virtual ~IIDUnit() = default;
  virtual const std::string& id() const = 0;
};

}  // namespace core
