#pragma once

#include <optional>

#include "core/social/payment/PaymentProduct.h"
#include "poker/data/payment/PokerPaymentItem.h"

namespace poker {

// A currency of the game that is sold for money, with the list that the bank shows of it. Promotions and personal
// offers put items of their own into that list; each new list of prices begins without them.
class PokerPaymentProduct : public social::PaymentProduct {
  RT_CLASS(PokerPaymentProduct, social::PaymentProduct)
 public:
  using Items = std::vector<rt::Ref<PokerPaymentItem>>;

  void setData(const rt::Value& record, const std::vector<social::PaymentVendorPricePack>& vendors) override;

  // ---- The bank's list

  // What the bank shows. Who buys for somebody else isn't shown his own offers.
  Items getItemsForBank(const std::string& userID = {}) const;

  bool checkItemIsProfitable(const PokerPaymentItem& item) const;  // more than everybody gets for that price
  // Puts an item in the place of the one that is most like it or, with a position, there. An offer never gives way.
  // False where it had to be profitable and isn't.
  enum class Profit : bool { Any, Required };
  bool addBankItem(const rt::Ref<PokerPaymentItem>& item, Profit profit = Profit::Any,
                   std::optional<size_t> position = std::nullopt);

  void keepSold(const social::Payment& shop) override;
  bool paymentFixedItems() const;  // only at the listed prices

  // ---- What comes on top, and texts

  const std::string& extraBonusCurrency() const { return pokerGoods_->extraBonusCurrency; }
  void setExtraBonusCurrency(std::string currency) { pokerGoods_->extraBonusCurrency = std::move(currency); }
  const std::string& localeIdent() const { return pokerGoods_->localeIdent; }
  void setLocaleIdent(std::string ident) { pokerGoods_->localeIdent = std::move(ident); }
  std::string offerID;

  std::string title() const override;
  std::string descr() const override;
  std::string dialogTitle() const override;

 protected:
  void copyTo(social::PaymentProduct& copy) const override;

 private:
  friend class PokerPaymentItem;

  void readExtraBonus(const rt::Value& record);
  void readQuickPrices(const rt::Value& record);
  std::string keyOf(const char* part) const;

  rt::Ref<PokerGoods> pokerGoods_ = rt::make<PokerGoods>();
  Items bankItems_;
  std::optional<Items> customItems_;  // with the player's own
  bool fixedItems_ = false;
};

}  // namespace poker
