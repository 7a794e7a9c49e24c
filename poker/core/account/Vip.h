#pragma once

#include <functional>
#include <map>

#include "core/data/In.h"
#include "poker/core/account/BuyVipLoadedData.h"
#include "poker/core/service/CoreServiceComponent.h"

namespace poker {

class XProxyDataEvent;

// What the VIP status costs, and its sale. The more players have it, the more it costs; whoever has it pays for what
// has passed of his time. Changes are told by a `VipUpdateEvent`.
class Vip : public CoreServiceComponent {
  RT_CLASS(Vip, CoreServiceComponent)
 public:
  int32_t count() const { return count_; }        // of players who have it
  int32_t initDays() const { return initDays_; }  // for which it is sold
  double discount() const { return discount_; }   // for prolonging it; a share
  int64_t secsLeft() const;                       // of the own player's; 0 without one
  int32_t daysLeft() const;                       // the same, rounded up

  // By `MoneyType`; 0 where it isn't sold for that.
  double getCost(int32_t currency) const;
  double getMyCost(int32_t currency) const;  // for the own player

  void buy(int32_t currency, const std::string& userID,
           const std::function<void(const rt::Ref<BuyVipLoadedData>& answer)>& done = nullptr);
  void updateInfo(const std::function<void(const rt::Ref<LoadedData>& answer)>& done = nullptr);

 protected:
  void initialize_() override;
  void initializeOnConnectionEstablised_() override;

 private:
  using Prices = std::map<int32_t, double>;
  static Prices pricesIn(const core::In& prices);
  void onUpdate(XProxyDataEvent& event);
  void read(const core::In& update);

  int32_t count_ = 0;
  int32_t latelyBuyCount_ = 0;  // the one that the player has seen for a while
  Prices costs_;
  Prices ownCosts_;
  Prices factors_;
  double exponent_ = 0;
  double discount_ = 0;
  int32_t initDays_ = 0;
};

}  // namespace poker
