#pragma once

#include "core/data/IData.h"

namespace core {

// A node that server data fills.
class IExternalizableObject : public virtual IData {
 public:
  virtual void readExternal(const rt::Value& source) = 0;
  virtual void writeExternal(rt::Map& target) const = 0;

 protected:
  ~IExternalizableObject() = default;
};

}  // namespace core
