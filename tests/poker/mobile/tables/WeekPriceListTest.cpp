#include "poker/mobile/tables/WeekPriceList.h"

#include "runtime/Json.h"
#include "tests/poker/mobile/GameUi.h"

namespace poker {

using WeekPriceListTest = GameUiTest;

// A choice is sent by its number in the list, so it is dropped when the list changes.
TEST_F(WeekPriceListTest, AChangedListDropsTheChoice) {
  const auto prices = [](int32_t first) {
    WeekConfigurationData::Variants variants;
    for (const char* terms : {"[2000, 10000, true]", "[10000, 60000, true]"}) {
      variants.push_back(rt::make<RoomPlayPriceVariant>(first++));
      variants.back()->readExternal(rt::readJson(terms).value);
    }
    return variants;
  };
  const auto list = rt::make<WeekPriceList>();
  list->place({.width = 200, .height = 134});
  show(list);
  list->setPrices(prices(0));
  list->setSelectedIndex(0);
  list->setPrices(prices(0));
  ASSERT_TRUE(list->currentPlayVariant());
  EXPECT_EQ(list->currentPlayVariant()->idx(), 1);
  list->setPrices(prices(4));
  EXPECT_FALSE(list->currentPlayVariant());
  list->setSelectedIndex(0);
  EXPECT_EQ(list->currentPlayVariant()->idx(), 5);
}

}  // namespace poker
