#pragma once

#include "core/data/IData.h"
#include "core/data/In.h"

namespace core {

// A node that server data fill.
class IExternalizableObject : public IData {
  RT_CLASS(IExternalizableObject, IData)
 public:
  virtual void readExternal(const In& in) = 0;
  // Into a map or list of the caller's.
  virtual void writeExternal(const rt::Value& target) const = 0;
};

}  // namespace core
