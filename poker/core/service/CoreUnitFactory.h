#pragma once

#include "poker/data/user/TopUserData.h"

namespace poker {

// Makes the records of the service that a program may want in a class of its own.
class CoreUnitFactory {
 public:
  virtual ~CoreUnitFactory() = default;

  virtual rt::Ref<TopUserData> createTopUserData(const core::In& row, const std::string& type) const;
};

}  // namespace poker
