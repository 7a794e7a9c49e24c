#pragma once

#include <string>

#include "runtime/Event.h"

namespace core {

class IDataContainer;

// A node of the data tree.
class IData {
 public:
  virtual rt::EventDispatcher& dispatcher() = 0;  // the node itself
  virtual std::string name() const = 0;
  virtual IDataContainer* parent() const = 0;
  virtual std::string toString() const = 0;
  virtual std::string toLocaleString() const = 0;

 protected:
  ~IData() = default;
};

}  // namespace core
