#pragma once

#include <string>

#include "poker/data/tree/DataValueObject.h"

namespace poker {

// A record on whose behalf requests are made, and which takes the servers' refusals.
class IErrorHandler {
 public:
  virtual void handleError(const std::string& code, const rt::Value& data) = 0;

 protected:
  ~IErrorHandler() = default;

  // What every such record does: an `ErrorHandlerEvent` goes up the tree, and an error that nobody prevents is
  // reported.
  static void announceError(DataValueObject& record, const std::string& code, const rt::Value& data);
};

}  // namespace poker
