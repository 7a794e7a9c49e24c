#pragma once

#include <map>
#include <set>

#include "core/social/payment/Payment.h"
#include "core/social/payment/mobile/ISKUProductItem.h"
#include "core/utils/Bag.h"

namespace social {

// What the three app stores have in common. Prices come in two steps: the game server says what is sold, then the store
// says for how much. Only then are the prices announced, once for each load.
//
// A purchase has three steps: the player pays the store, the game server credits it, the store forgets it. What the
// server hasn't answered for stays in the store, and so outlives the program; it is sent until there is an answer.
class MobilePayment : public Payment {
  RT_CLASS(MobilePayment, Payment)
 public:
  using Payment::Payment;
  void destroy() override;

  bool skuLoaded() const { return !records_.empty(); }  // the store has told prices
  void loadInfo(const rt::Value& data = {}) override;
  bool isPriced() const override { return isPriced_ || !available(); }
  bool takeLocalPrice(PaymentItem& item) const override;

 protected:
  void assemble() override;
  void populate(const rt::Value& info, Source source) override;

  // ---- Prices of the store

  // Asks the store, which answers through `proceedSKUData`, perhaps at once.
  virtual void requestSKUData(const std::vector<std::string>& ids) = 0;
  void proceedSKUData(const std::vector<rt::Ref<ISKUProductItem>>& records);

  // The store's name for an amount: "chips.4.99", with the prefix of this program where there is one.
  std::string getItemSKProductIdentifier(const std::string& productID, double price) const;
  static std::string plainIdentifier(const std::string& productID, double price);

  // ---- A purchase

  // What the player buys now. A late answer to an older purchase must not be taken for it, so the item is only found
  // under its own name.
  void setLastItem(const rt::Ref<PaymentItem>& item, const std::string& sku);
  const rt::Ref<PaymentItem>& lastItem() const { return lastItem_; }
  rt::Ref<PaymentItem> itemOf(const std::string& sku) const { return sku == lastSku_ ? lastItem_ : nullptr; }

  // Opens the store for a purchase, which ends where the device's module fails.
  void enterStore(const rt::Ref<PaymentItem>& item, const std::function<void()>& enter);

  // Sends the proof of a payment. `finish` runs with the server's answer when the store can forget the purchase; where
  // there is none yet, `retryPending` runs later. The item may be null.
  using Finish = std::function<void(const rt::Value& reply)>;
  void confirm(const std::string& path, const rt::Ref<rt::Map>& fields, const rt::Ref<PaymentItem>& item,
               const Finish& finish);
  virtual void onNotConfirmed(const std::string& message);
  virtual void retryPending() = 0;
  void retryLater();
  static constexpr const char* NOT_CONFIRMED = "server_not_confirmed";

  core::Bag bag_;

 private:
  void onInfo(const rt::Value& reply) override;
  std::vector<std::string> unaskedIds() const;
  void onSilence();
  void announce();
  void takeLocalCurrency();
  void onConfirmed(const rt::Ref<PaymentItem>& item, const ServerReply& reply, const Finish& finish);

  std::map<std::string, rt::Ref<ISKUProductItem>, std::less<>> records_;
  std::set<std::string, std::less<>> answered_;  // also what the store doesn't know
  std::vector<std::string> asked_;
  std::map<std::string, std::vector<double>> quickPrices_;  // by product
  std::string prefix_;
  bool isWaiting_ = false;  // for the store
  bool isPriced_ = true;    // by the store, as far as it has answered
  rt::Alarm silence_;
  rt::Alarm retry_;
  rt::Ref<PaymentItem> lastItem_;
  std::string lastSku_;
};

}  // namespace social
