#pragma once

#include "poker/core/promotion/StockUnit.h"

namespace poker {

// Whoever brings friends into the game gets more for each. It ends a day before its action, and when nobody is left who
// could be invited.
class StockUnitInvite : public StockUnit {
  RT_CLASS(StockUnitInvite, StockUnit)
 public:
  StockUnitInvite() : StockUnit("invite") { setEndTimeOffset(86400); }
  void destroy() override;

  double reward() const { return reward_; }  // for all of them together
  bool availableForStart() override;

 protected:
  void assemble() override;
  void updateProto() override;
  void activate() override;
  void deactivate() override;

 private:
  void promise();
  void updateReward();
  void onInvitable();

  std::optional<double> inviterBonus_;
  std::optional<double> inviteeBonus_;
  double reward_ = 0;
  core::Bag bag_;
};

}  // namespace poker
