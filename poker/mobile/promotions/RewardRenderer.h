#pragma once

#include "poker/data/reward/RewardCollectionData.h"
#include "ui/scene/HGroup.h"
#include "ui/text/Label.h"

namespace poker {

// One thing that a player gets, as a square picture: money, scratch cards, a gift, an effect on his avatar, a medal.
class RewardRenderer : public ui::Group {
  RT_CLASS(RewardRenderer, Group)
 public:
  static constexpr int32_t SIZE = 74;

  // Whether there is a picture of it; a next task has none.
  static bool canShow(const DataValueObject& reward);
  void setReward(const rt::Ref<DataValueObject>& reward);

 private:
  void assemble() override;
  void onRemoveFromStage() override;

  rt::Ref<DataValueObject> reward_;
};

// Side by side all that has a picture, as far as there is room.
class RewardRow : public ui::HGroup {
  RT_CLASS(RewardRow, HGroup)
 public:
  size_t show(RewardCollectionData* rewards);  // says how many there are
};

// The amount that a popup shows large, chips before all others; null without money.
rt::Ref<MoneyData> mainMoney(const RewardCollectionData& rewards);
// What comes beside it, in words: "+ 3 [coin]". Empty for nothing.
std::string describeOtherRewards(RewardCollectionData& rewards);

}  // namespace poker
