#pragma once

namespace poker {

// Makes the records of the service that a program may want in a class of its own.
class CoreUnitFactory {
 public:
  virtual ~CoreUnitFactory() = default;
};

}  // namespace poker
