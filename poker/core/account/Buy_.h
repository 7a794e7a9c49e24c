#pragma once

#include "core/social/payment/Payment.h"
#include "poker/core/account/Lack_.h"
#include "poker/core/service/CoreServiceComponent.h"

namespace poker {

class StockUnitEvent;

// Exchanges coins for chips and respects, and buys coins from the player's store. The new balance comes as an update of
// the own player.
class Buy_ : public CoreServiceComponent {
  RT_CLASS(Buy_, CoreServiceComponent)
 public:
  static double getExchangeValue(int32_t currency, double coins);  // not a number for what can't be had
  static double getExchangeRate(int32_t currency);                 // for one coin, with two digits behind the point
  static double chipsForCoins(double coins);
  static double respectsForCoins(double coins);
  void buyChipsForCoins(double coins);
  void buyRespectsForCoins(double coins);

  void buy(const rt::Ref<social::PaymentItem>& item);
  bool canGiftCurrency() const;  // only who has paid for his own may give some away

  // Answered by a `BuyEvent`. The former prices hold until a promotion starts or ends that changes them, or where the
  // store hadn't told its own.
  enum class Force : bool { No, Yes };
  void loadInfo(Force force = Force::No);
  bool infoLoaded() const { return infoLoaded_; }
  bool isLoading() const { return isLoading_; }
  bool pricesHold() const { return pricesHold_; }  // no promotion has ended since they came

  Lack_* lack() const;

 protected:
  void assemble() override;
  void initializeLately_() override;

 private:
  void exchange(const std::string& currency, double coins);
  void onPromotion(StockUnitEvent& event);
  void request();
  void onInfo();
  void onInfoFailed();
  void finish(const char* type);

  bool infoLoaded_ = false;
  bool pricesHold_ = true;
  core::Bag load_;
  bool isLoading_ = false;
  bool isCorrupted_ = false;  // the prices are no longer those of the last answer
};

}  // namespace poker
