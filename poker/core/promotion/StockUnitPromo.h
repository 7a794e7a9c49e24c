#pragma once

#include <functional>

#include "poker/core/promotion/StockUnit.h"

namespace poker {

// Who joins the game's group in his network is rewarded. Somebody has to say for which group and player that holds; as
// long as nobody does, it never starts.
class StockUnitPromo : public StockUnit {
  RT_CLASS(StockUnitPromo, StockUnit)
 public:
  explicit StockUnitPromo(std::string ident = "promo_undef") : StockUnit(std::move(ident)) { setInfinit(true); }

  bool launched = false;
  std::string groupID;
  std::string communityURL;
  bool inTargetGroup() const { return inTargetGroup_; }
  void setInTargetGroup(bool isInside);

  bool availableForStart() override;
  void navigateToCommunityURL() const;  // in the system's browser

  // Whether he is a member and has his reward. Without the promotion there is nothing to ask for, and he passes.
  using Answer = std::function<void(bool isMember)>;
  enum class Force : bool { No, Yes };
  void checkInCommunity(const Answer& answer, Force force = Force::No);

 protected:
  void activate() override;
  void deactivate() override;

 private:
  void onPromoted();
  void claim(const Answer& answer);

  bool inTargetGroup_ = false;
  core::Bag bag_;
};

}  // namespace poker
