#pragma once

#include "poker/data/location/ChaseTargetData.h"

namespace poker {

// A target that goes wherever a user goes, for as long as it is in the universe.
class ChaseUserTargetData : public ChaseTargetData, public IUserAsset {
  RT_CLASS(ChaseUserTargetData, ChaseTargetData)
 public:
  explicit ChaseUserTargetData(rt::Ref<UserLocationData> location) : location_(std::move(location)) {}

  UserData* user() const override { return location_->user(); }
  bool isTableTarget() const override;  // perhaps, while nobody knows yet where he is
  rt::Ref<ChaseTargetData> clone() const override { return rt::make<ChaseUserTargetData>(location_); }
  std::string toString() const override;

 protected:
  void addedToUniverse() override;

 private:
  void follow();

  const rt::Ref<UserLocationData> location_;
};

}  // namespace poker
