#include "poker/core/account/Lack_.h"

#include "core/social/payment/Payment.h"
#include "poker/core/account/Buy_.h"
#include "poker/data/money/UserMoneyData.h"
#include "poker/data/payment/PokerPaymentProduct.h"
#include "poker/events/GodLocationDataEvent.h"
#include "runtime/Json.h"
#include "tests/poker/core/ServiceHostTest.h"

using namespace poker;

namespace {

class Bank : public Lack_ {
  RT_CLASS(Bank, Lack_)
 public:
  static inline std::string opened;

 protected:
  void handleFailedChaseRequest(const MoneyData& price, const std::string& entryPoint) override {
    opened += rt::Value(price.value()).toText() + " " + entryPoint;
  }
};

class Shop : public Buy_ {
  RT_CLASS(Shop, Buy_)
 protected:
  void assemble() override {
    Buy_::assemble();
    subcomponents().add<Bank>();
  }
};

class PriceList : public social::Payment {
 public:
  explicit PriceList(const std::string& items) {
    const std::string products = R"({"chips":{"id":"chips","base_price":0.1,"items":)" + items + "}}";
    populate(rt::map({{"products", rt::readJson(products).value}}), Source::Reply);
  }
};

class LackTest : public ServiceHostTest {
 protected:
  LackTest() {
    social::Payment::PRODUCT_CLASS = &PokerPaymentProduct::classOf();
    social::Payment::ITEM_CLASS = &PokerPaymentItem::classOf();
  }
  ~LackTest() override {
    social::Social().payment = nullptr;
    social::Payment::PRODUCT_CLASS = nullptr;
    social::Payment::ITEM_CLASS = nullptr;
  }
  static std::string prices(double chips) {
    std::string all;
    for (const auto& item : Lack_().getPayments(MoneyData(MoneyType::CHIPS, chips))) {
      all += rt::Value(item->price).toText() + " ";
    }
    return all;
  }
};

TEST(Lack, RoundsUpToARoundPrice) {
  for (auto [price, rounded] : std::vector<std::pair<double, double>>{{1234.5, 1250},
                                                                      {1000, 1000},
                                                                      {1000.01, 1050},
                                                                      {730, 750},
                                                                      {201, 210},
                                                                      {100.5, 105},
                                                                      {16.2, 17},
                                                                      {15, 15},
                                                                      {9.99, 9.99}}) {
    EXPECT_EQ(Lack_::round(price), rounded) << price;
  }
}

TEST_F(LackTest, SuggestsAmountsThatCoverTheNeed) {
  enterFirstRoom();
  EXPECT_EQ(prices(100), "");  // no shop
  const std::string list = R"({"price":1},{"price":2},{"price":5},{"price":10},{"price":20},{"price":50})";
  social::Social().payment = rt::make<PriceList>("[" + list + "]");
  EXPECT_EQ(prices(100), "50 10 ");
  EXPECT_EQ(prices(200), "20 ");
  social::Social().payment = rt::make<PriceList>("[" + list + R"(,{"price":100}])");
  EXPECT_EQ(prices(200), "100 20 ");
  EXPECT_THROW(prices(0), std::invalid_argument);
}

TEST_F(LackTest, StopsAChaseThatThePlayerCannotPayFor) {
  service = rt::make<Service>();
  service->components().add<ScreenGame, Shop>();
  service->preinit();
  ASSERT_TRUE(eventually([&] { return service->rooms()->entered(); }));
  service->me()->money()->setChips(6000);
  service->me()->money()->setReserve(MoneyType::CHIPS, 2000);
  const auto mayGo = [&](const rt::Ref<MoneyData>& price) {
    const auto request = rt::make<ChaseTargetProviderDataEvent>(ChaseTargetProviderDataEvent::REQUEST_CHASE, "nround",
                                                                true, true, price);
    return service->room()->dispatchEvent(*request);
  };
  EXPECT_TRUE(mayGo(nullptr));
  EXPECT_TRUE(mayGo(rt::make<MoneyData>(MoneyType::CHIPS, 4000)));
  EXPECT_EQ(Bank::opened, "");
  const rt::Ref<ChaseStateData> former = universe().location()->chase();
  EXPECT_TRUE(former->finished());
  EXPECT_FALSE(mayGo(rt::make<MoneyData>(MoneyType::CHIPS, 5000)));
  EXPECT_EQ(Bank::opened, "5000 nround");
  EXPECT_EQ(universe().location()->chase(), former);
}

}  // namespace
