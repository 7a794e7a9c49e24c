#pragma once

#include <string>
#include <vector>

#include "poker/core/service/CoreServiceComponent.h"

namespace poker {

class Callback;
class ChaseTargetProviderDataEvent;
class MoneyData;
class PokerPaymentItem;

// What happens when the player lacks money. It stops a way that he can't pay before it begins, and knows what he might
// buy. What is tied up at a table doesn't count.
class Lack_ : public CoreServiceComponent {
  RT_CLASS(Lack_, CoreServiceComponent)
 public:
  // Completes the callback either way.
  bool check(const MoneyData& price, const rt::Ref<Callback>& callback) const;

  // At most two amounts of chips for somebody who needs so many: a larger one, where there is one, then the fitting
  // one.
  std::vector<rt::Ref<PokerPaymentItem>> getPayments(const MoneyData& target) const;

  static double round(double price);  // up to what looks like a price

 protected:
  void initialize_() override;
  virtual void handleFailedChaseRequest(const MoneyData& price, const std::string& entryPoint);

 private:
  void onChaseRequest(ChaseTargetProviderDataEvent& event);
};

}  // namespace poker
