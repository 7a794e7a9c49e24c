#pragma once

#include <map>
#include <string>
#include <vector>

#include "core/social/payment/PaymentItem.h"

namespace social {

class Payment;

// One kind of goods that is sold for money. The gateway makes the products from the server's list of prices.
class PaymentProduct : public rt::Object {
  RT_CLASS(PaymentProduct, rt::Object)
 public:
  PaymentProduct();
  ~PaymentProduct() override;

  // Subclasses read more of the record, after the base.
  virtual void setData(const rt::Value& record, const std::vector<PaymentVendorPricePack>& vendors);
  rt::Ref<PaymentProduct> clone() const;  // with items of its own

  const std::string& id() const { return goods_->id; }
  int idx = 0;  // in the gateway's list
  bool isDefault = false;
  std::string image;
  std::string imageURL() const;

  // ---- Prices, in the gateway's default currency

  double basePrice() const { return goods_->basePrice; }
  void setBasePrice(double value) { goods_->basePrice = value; }
  double discount() const { return goods_->discount; }
  void setDiscount(double value) { goods_->discount = value; }
  double price() const { return goods_->price(); }  // of one unit
  double baseRate() const { return 1 / basePrice(); }
  void setBaseRate(double value) { setBasePrice(1 / value); }
  double rate() const { return 1 / price(); }
  bool floatPrice() const;  // not only whole prices are sold

  // ---- Items

  const std::vector<rt::Ref<PaymentItem>>& items() const { return items_; }
  virtual void setItems(std::vector<rt::Ref<PaymentItem>> items) { items_ = std::move(items); }
  // Drops what the player's store doesn't sell, and gives the others its prices.
  virtual void keepSold(const Payment& shop);
  // At an outside vendor's prices. Null where it has none.
  const std::vector<rt::Ref<PaymentItem>>* vendorItems(int vendor) const;
  bool hasVendorItems(int vendor) const { return vendorItems(vendor) != nullptr; }

  // Each lookup gives a new item.
  rt::Ref<PaymentItem> itemForPrice(double price);
  enum class Keep : bool { No, Yes };
  rt::Ref<PaymentItem> itemForLocalPrice(double localPrice, Keep localPriceIsKept = Keep::No);
  // The cheapest that gives at least that much, with or without its bonus. The gateway's highest price limits it unless
  // told otherwise. Null where none can be found.
  enum class Cap : bool { No, Yes };
  rt::Ref<PaymentItem> itemForQuantity(int quantity, Cap cap = Cap::Yes);
  rt::Ref<PaymentItem> itemForBaseQuantity(int quantity, Cap cap = Cap::Yes);

  // ---- What the player reads. The structures are texts, or keys with their dictionaries.

  virtual std::string title() const;
  virtual std::string descr() const;
  virtual std::string dialogTitle() const;
  const rt::Value& titleStruct() const { return titleStruct_; }
  const rt::Value& descrStruct() const { return descrStruct_; }
  const rt::Value& dialogTitleStruct() const { return dialogTitleStruct_; }

 protected:
  virtual void copyTo(PaymentProduct& copy) const;

 private:
  friend class PaymentItem;
  using Quantity = double (PaymentItem::*)() const;

  rt::Ref<PaymentItem> makeItem(const rt::Value& record);
  rt::Ref<PaymentItem> search(int wanted, Quantity quantity, double unitPrice, double range);
  rt::Ref<PaymentItem> find(int wanted, Quantity quantity, const PaymentItem* bracket, Cap cap);

  rt::Ref<PaymentGoods> goods_ = rt::make<PaymentGoods>();
  double currencyStep_ = 1;
  rt::Value titleStruct_;
  rt::Value descrStruct_;
  rt::Value dialogTitleStruct_;
  rt::Value itemTitleStruct_;
  std::vector<rt::Ref<PaymentItem>> items_;
  std::map<int, std::vector<rt::Ref<PaymentItem>>> vendorItems_;
};

}  // namespace social
