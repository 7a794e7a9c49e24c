#pragma once

#include <optional>
#include <string>

#include "core/social/payment/PaymentVendorPricePack.h"
#include "runtime/Class.h"

namespace social {

class PaymentProduct;

// What is sold at which price. An item shares it with its product, and so stays whole when the product is replaced.
struct PaymentGoods : rt::Object {
  std::string id;
  double basePrice = 0;  // of one unit, in the gateway's default currency
  double discount = 1;   // for the same money there is that many times as much

  double price() const { return basePrice / discount; }
};

// An amount of a product that can be bought at one price. Lookups of the product give new items, which may be changed.
class PaymentItem : public rt::Object {
  RT_CLASS(PaymentItem, rt::Object)
 public:
  PaymentItem();
  ~PaymentItem() override;

  // Subclasses read more of the record, after the base.
  virtual void setData(PaymentProduct& owner, const rt::Value& record);
  rt::Ref<PaymentItem> clone() const;

  PaymentProduct* product() const { return product_.get(); }  // null once it has been replaced
  const std::string& productID() const { return goods_->id; }
  const PaymentGoods& goods() const { return *goods_; }
  int idx = 0;       // among the product's own items
  double price = 0;  // in the gateway's default currency
  double bonus = 0;  // a part of the base quantity that comes on top

  // ---- How much there is for the price

  double baseQuantity() const;
  double bonusQuantity() const;
  virtual double quantity() const { return baseQuantity() + bonusQuantity(); }

  // ---- What the player reads

  // A text, or a dictionary's key with its dictionary.
  const rt::Value& titleStruct() const { return titleStruct_; }
  void setTitleStruct(const rt::Value& value) { titleStruct_ = value; }
  virtual std::string title() const;

  // In his own currency. The store may name a price; 0 brings back the one that follows from the exchange rate.
  double localPrice() const;
  void setLocalPrice(double value);
  std::string currencyID() const;
  void setCurrencyID(std::string id) { currencyID_ = std::move(id); }
  std::string displayPrice() const;  // the amount comes first, here rounded up to a whole one
  std::string displayPrecisePrice() const;

  // ---- What goes with the payment

  rt::Value data;          // fields of the caller's
  std::string receiverID;  // who gets a present
  rt::Value extra;
  std::optional<PaymentVendorPrice> vendorPrice;
  std::string socialPromoIdent;
  virtual rt::Ref<rt::Map> paymentData() const;  // those, and what the item says itself

  std::string toString() const override;

 protected:
  virtual void copyTo(PaymentItem& copy) const;
  virtual void setProduct(PaymentProduct& owner);

 private:
  friend class PaymentProduct;
  void setPrice(double value);  // another one than the store was asked about

  rt::Weak<PaymentProduct> product_;
  rt::Ref<PaymentGoods> goods_ = rt::make<PaymentGoods>();
  rt::Value titleStruct_;
  double localPrice_ = 0;
  std::string currencyID_;
};

}  // namespace social
