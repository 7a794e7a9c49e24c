#pragma once

#include <string>

namespace core {

// Whatever is known by an id.
class IIDUnit {
 public:
  virtual ~IIDUnit() = default;
  virtual const std::string& id() const = 0;
};

}  // namespace core
