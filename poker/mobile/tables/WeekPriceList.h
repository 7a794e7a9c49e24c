#pragma once

#include <array>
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
  std::vector<std::array<double, 3>> terms_;  // of what it shows: cost, its currency, weekly chips
};

}  // namespace poker
