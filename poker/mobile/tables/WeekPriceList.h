#pragma once

#include <tuple>
#include <vector>

#include "poker/data/config/WeekConfigurationData.h"
#include "ui/controls/List.h"

namespace poker {

// The stacks of weekly chips that the player can buy, the largest first. He chooses one himself.
class WeekPriceList : public ui::List {
  RT_CLASS(WeekPriceList, List)
 public:
  void setPrices(const WeekConfigurationData::Variants& prices);
  RoomPlayPriceVariant* currentPlayVariant() const { return selectedItem().as<RoomPlayPriceVariant>(); }  // or null
  bool validPriceSelected() const;  // and it can be paid with what isn't tied up at a table
  void openBank() const;            // on the currency that the chosen one costs

 protected:
  void assemble() override;

 private:
  // By what the server knows a price, its cost with the currency, and the weekly chips.
  using Terms = std::tuple<int32_t, double, int32_t, double>;
  std::vector<Terms> terms_;  // of what it shows
};

}  // namespace poker
