#include "poker/data/stock/FirstPaymentStockData.h"

#include "poker/data/money/UserMoneyData.h"
#include "poker/data/tree/UniverseAssetHeap.h"
#include "poker/data/user/PokerUser.h"
#include "tests/core/Ears.h"
#include "tests/poker/data/DataTest.h"

namespace {

using namespace poker;

class FirstPaymentTest : public DataTest {
 protected:
  FirstPaymentTest() {
    universe->god()->money()->setChips(10);
    universe->assetHeap()->add(promotion);
    ears->on(promotion.get(), {"change"});
  }
  std::string written() const {
    rt::Value record = rt::map();
    promotion->writeExternal(record);
    return rt::writeJson(record);
  }

  rt::Ref<FirstPaymentStockData> promotion = rt::make<FirstPaymentStockData>();
  rt::Ref<Ears> ears = rt::make<Ears>();
};

TEST_F(FirstPaymentTest, GoesStepByStep) {
  promotion->readExternal(json(R"({"steps": [
    {"duration": 60, "conditions": [{"table_leave": true, "req": [["user.chips", "<", 5]]}, {"ask_chips_used": true}]},
    {"duration": 70, "conditions": [[["user.chips", ">=", 100]]]}]})"));
  EXPECT_EQ(promotion->totalSteps(), 2u);
  promotion->setTableLeave(true);
  promotion->startCurrentStep();
  EXPECT_FALSE(promotion->available());
  EXPECT_FALSE(promotion->startTime());
  universe->god()->money()->setChips(4);
  EXPECT_TRUE(promotion->available());
  EXPECT_EQ(ears->heard.size(), 1u);

  promotion->finishCurrentStep();  // not started yet
  promotion->startCurrentStep();
  const int64_t start = universe->srvnow().epoch();
  loop.advance(5000);
  promotion->startCurrentStep();
  EXPECT_EQ(promotion->startTime()->epoch(), start);
  EXPECT_EQ(promotion->duration(), 60);
  EXPECT_TRUE(promotion->serializationDataChanged());
  EXPECT_EQ(written(), R"({"step_n":0,"step_t":)" + std::to_string(start) + "}");
  EXPECT_FALSE(promotion->serializationDataChanged());

  promotion->finishCurrentStep();
  EXPECT_EQ(promotion->duration(), 70);
  EXPECT_FALSE(promotion->available());
  universe->god()->money()->setChips(100);
  EXPECT_TRUE(promotion->available());
  EXPECT_EQ(written(), R"({"step_f":0})");
}

TEST_F(FirstPaymentTest, ContinuesAtTheStoredStep) {
  promotion->readExternal(json(R"({"step_f": 0, "step_n": 1, "step_t": 500, "steps": [{}, {"duration": 7}, {}]})"));
  EXPECT_EQ(promotion->numChildren(), 2);
  EXPECT_EQ(promotion->startTime()->epoch(), 500);
  EXPECT_EQ(promotion->duration(), 7);
  EXPECT_TRUE(promotion->available());

  auto whole = rt::make<FirstPaymentStockData>();
  whole->readExternal(In(rt::map()).note("$full_export"));
  EXPECT_TRUE(whole->available());
}

}  // namespace
