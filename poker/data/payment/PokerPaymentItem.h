#pragma once

#include <limits>
#include <map>
#include <vector>

#include "core/social/payment/PaymentItem.h"
#include "core/social/payment/PaymentProduct.h"

namespace poker {

class PokerPaymentProduct;

// What the game's items share with their product, beside the price of a unit.
struct PokerGoods : rt::Object {
  struct Tier {
    double price = 0;
    double ratio = 0;  // how much more than one comes on top for each unit of the price
  };

  std::string localeIdent;                                             // of the product's own texts
  std::string extraBonusCurrency;                                      // comes on top; empty without one
  std::map<std::string, std::vector<Tier>, std::less<>> extraBonuses;  // by currency, in the order of prices

  double extraBonus(double price, double discount) const;  // 0 for what is too cheap
};

// An amount of chips or coins at one price, as a tile of the bank or an offer shows it.
class PokerPaymentItem : public social::PaymentItem {
  RT_CLASS(PokerPaymentItem, social::PaymentItem)
 public:
  static constexpr const char* IDENT_LOST_CHIPS = "lost_chips";
  static constexpr const char* IDENT_PACKS = "packs";

  void setData(social::PaymentProduct& owner, const rt::Value& record) override;

  // The same goods for somebody: all fields, while `clone` leaves out what only belongs to one offer.
  rt::Ref<PokerPaymentItem> copyFor(const std::string& userID) const;

  // ---- What the player gets

  const std::string& currency() const { return currency_; }  // "chips"
  void setCurrency(std::string currency) { currency_ = std::move(currency); }
  double quantity() const override;
  void setQuantity(double quantity);  // whatever follows from the price

  bool hasExtraBonus() const { return extraBonusQuantity() > 0; }
  const std::string& extraBonusCurrency() const { return pokerGoods_->extraBonusCurrency; }
  double extraBonusQuantity() const;
  void setExtraBonusQuantity(double quantity) { extraBonusQuantity_ = quantity; }

  // ---- How good that is, in percent, compared with the plain price of a unit

  int discount() const { return discount_; }
  int profit() const { return profit_; }  // in steps of 5

  bool top = false;   // what most people buy
  bool best = false;  // the most for the money

  // ---- Whose it is

  std::string ident;        // of a promotion
  std::string localeIdent;  // of its texts
  std::string offerID;      // empty for what everybody can buy

  std::string title() const override;
  rt::Ref<rt::Map> paymentData() const override;
  // Goes into the statistics of every payment.
  static inline std::map<std::string, rt::Value, std::less<>> STAT_EXTRA;

 protected:
  void setProduct(social::PaymentProduct& owner) override;
  void copyTo(social::PaymentItem& copy) const override;

 private:
  static constexpr double UNSET = std::numeric_limits<double>::quiet_NaN();

  void compare();
  std::string itemKey(std::initializer_list<std::string_view> names) const;
  std::string extraKey() const;

  rt::Ref<PokerGoods> pokerGoods_ = rt::make<PokerGoods>();
  std::string currency_;
  double quantity_ = UNSET;
  double extraBonusQuantity_ = UNSET;
  int discount_ = 0;
  int profit_ = 0;
};

}  // namespace poker
