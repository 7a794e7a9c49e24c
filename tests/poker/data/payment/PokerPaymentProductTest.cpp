#include "poker/data/payment/PokerPaymentProduct.h"

#include "core/social/payment/Payment.h"
#include "poker/data/money/UserMoneyData.h"
#include "tests/poker/data/DataTest.h"

using namespace poker;
using social::Payment;

namespace {

class PokerPaymentProductTest : public DataTest {
 protected:
  PokerPaymentProductTest() { Payment::ITEM_CLASS = &PokerPaymentItem::classOf(); }
  ~PokerPaymentProductTest() override { Payment::ITEM_CLASS = nullptr; }

  // A unit costs 0.1; there are 10, 55 and 120.
  rt::Ref<PokerPaymentProduct> chips(const std::string& more = "") {
    auto product = rt::make<PokerPaymentProduct>();
    product->setData(json(R"({"id":"chips","base_price":0.1,"items":[{"price":1},{"price":5,"bonus":0.1,"top":true},)"
                          R"({"price":10,"bonus":0.2}])" +
                          more + "}"),
                     {});
    return product;
  }
  static rt::Ref<PokerPaymentItem> at(const rt::Ref<PokerPaymentProduct>& product, double price) {
    const rt::Ref<social::PaymentItem> item = product->itemForPrice(price);
    return rt::Ref<PokerPaymentItem>(static_cast<PokerPaymentItem*>(item.get()));
  }
  static std::string list(const rt::Ref<PokerPaymentProduct>& product, const std::string& userID = "") {
    std::string all;
    for (const auto& item : product->getItemsForBank(userID)) {
      all += rt::Value(item->price).toText() + (item->top ? "t" : "") + (item->best ? "b" : "") + item->offerID + " ";
    }
    return all;
  }
};

TEST_F(PokerPaymentProductTest, SaysHowMuchMoreThereIsForTheMoney) {
  struct Case {
    double bonus;
    double multiplier;
    double quantity;
    int discount;
    int profit;
  };
  for (Case c :
       {Case{0.1, 1, 55, 9, 10}, Case{0.12, 1, 56, 11, 10}, Case{0.13, 1, 57, 12, 15}, Case{0.17, 1, 59, 15, 20},
        Case{0.25, 1, 63, 21, 25}, Case{0.1, 2, 110, 55, 120}, Case{0, 1, 50, 0, 0}}) {
    SCOPED_TRACE(c.bonus);
    auto product = rt::make<PokerPaymentProduct>();
    product->setData(rt::map({{"id", "chips"},
                              {"base_price", 0.1},
                              {"discount", c.multiplier},
                              {"items", rt::list({rt::map({{"price", 5}, {"bonus", c.bonus}})})}}),
                     {});
    const auto item = product->getItemsForBank().front();
    EXPECT_EQ(item->quantity(), c.quantity);
    EXPECT_EQ(item->discount(), c.discount);
    EXPECT_EQ(item->profit(), c.profit);
    item->setQuantity(40);
    EXPECT_EQ(item->discount() + item->profit(), 0);
  }
}

TEST_F(PokerPaymentProductTest, ListsQuickPricesWithTheirMarks) {
  EXPECT_EQ(list(chips()), "1 5t 10 ");
  EXPECT_EQ(list(chips(R"(,"quick_prices":{"list":[1,5,10],"top":[2],"best":[3]})")), "1 5t 10b ");
  EXPECT_EQ(list(chips(R"(,"quick_prices":{"list":[5,7,20],"top":[3]})")), "5 7 20t ");
  EXPECT_EQ(list(chips(R"(,"quick_prices":{"list":[5,7]})")), "5t 7t ");  // as what they were made from
}

TEST_F(PokerPaymentProductTest, AddsABonusInAnotherCurrency) {
  auto product = chips(R"(,"extra_bonus":{"coins":[0,5,20]})");
  for (auto [price, bonus] : {std::pair(1.0, 0.0), {5.0, 5.0}, {7.0, 7.0}, {10.0, 20.0}, {20.0, 40.0}}) {
    EXPECT_EQ(at(product, price)->extraBonusQuantity(), bonus) << price;
    EXPECT_EQ(at(product, price)->hasExtraBonus(), bonus > 0) << price;
  }
  EXPECT_EQ(at(product, 5)->extraBonusCurrency(), "coins");
  // Whoever still shows an old item shows it whole.
  const auto kept = at(product, 10);
  product = nullptr;
  EXPECT_EQ(kept->extraBonusQuantity(), 20);
  kept->setQuantity(240);
  EXPECT_EQ(kept->profit(), 140);
}

TEST_F(PokerPaymentProductTest, PutsAnOfferWhereItBelongs) {
  struct Case {
    double price;
    double quantity;
    const char* list;
  };
  for (Case c : {Case{5, 90, "1 5! 10 "}, Case{3, 120, "1 5t 3! "}, Case{7, 90, "1 7! 10 "}, Case{8, 90, "1 5t 8! "},
                 Case{0.5, 3, "0.5! 5t 10 "}, Case{50, 900, "1 5t 50! "}}) {
    SCOPED_TRACE(c.price);
    auto product = chips();
    const auto offer = at(product, c.price);
    offer->top = false;
    offer->offerID = "!";
    offer->setQuantity(c.quantity);
    EXPECT_TRUE(product->addBankItem(offer));
    EXPECT_EQ(list(product), c.list);
    EXPECT_EQ(list(product, "bob"), "1 5t 10 ");  // a present
  }
  auto product = chips();
  const auto offer = [&](double price, double quantity, const char* id) {
    const auto item = at(product, price);
    item->top = false;
    item->offerID = id;
    item->setQuantity(quantity);
    return item;
  };
  using Profit = PokerPaymentProduct::Profit;
  EXPECT_FALSE(product->addBankItem(offer(5, 55, "a"), Profit::Required));
  EXPECT_EQ(list(product), "1 5t 10 ");
  EXPECT_TRUE(product->addBankItem(offer(5, 56, "b"), Profit::Required));
  EXPECT_TRUE(product->addBankItem(offer(5, 60, "c"), Profit::Any, 100));  // offers never replace each other
  EXPECT_EQ(list(product), "5b 10 5c ");
  EXPECT_TRUE(product->addBankItem(offer(6, 70, "d"), Profit::Any, 0));
  EXPECT_TRUE(product->addBankItem(offer(6, 80, "e"), Profit::Any, 0));
  EXPECT_EQ(list(product), "6d 5b 5c 6e ");
}

TEST_F(PokerPaymentProductTest, TellsTheServerWhatIsBought) {
  universe->god()->money()->setChips(640);
  auto product = chips();
  const auto item = at(product, 5);
  item->extra = rt::map({{"itemident", "x"}});
  const auto present = item->copyFor("bob");
  EXPECT_EQ(rt::writeJson(present->paymentData()),
            R"({"localprice":5,"localcurrency":"","receiver":"bob","bankroll":640,"nmatches":0,)"
            R"("stat_extra":{"type/pd16":"no","visits/i16":0,"om_group/td16":""},"version":"2.3.1","itemident":"x"})");
  EXPECT_FALSE(item->paymentData()->has("receiver"));  // and nothing of it stays
  const auto offer = item->copyFor("me");
  offer->offerID = "17";
  offer->ident = "sale";
  const auto again = offer->copyFor("me")->paymentData();
  EXPECT_EQ((*again)["offer_id"].toText() + (*again)["ident"].toText(), "17sale");
  EXPECT_EQ((*again)["stat_extra"]["type/pd16"], rt::Value("offer"));
}

}  // namespace
