#pragma once

#include "runtime/Object.h"

namespace poker {

class ChaseTargetData;
class MoneyData;

// Anything that can say where the player is to go.
class IChaseTargetProvider {
 public:
  virtual rt::Ref<ChaseTargetData> getChaseTarget() = 0;

 protected:
  ~IChaseTargetProvider() = default;
};

// One whose place costs something.
class IBuyinChaseTargetProvider : public IChaseTargetProvider {
 public:
  virtual rt::Ref<MoneyData> buyin() const = 0;

 protected:
  ~IBuyinChaseTargetProvider() = default;
};

}  // namespace poker
