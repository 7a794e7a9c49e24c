#pragma once

#include "poker/mobile/table/scene/MultiPotIndicator.h"
#include "poker/mobile/table/scene/MultiPotInfo.h"
#include "poker/mobile/table/scene/TotalPotIndicator.h"

namespace poker {

// The pot above the board. With side pots it has a bar that shows their shares, and a touch lists them.
class PotDisplay : public ui::Group {
  RT_CLASS(PotDisplay, Group)
 public:
  void setGameType(int32_t type);  // a `RoomPrototypeType`
  // What chips fly out of and into. Empty, it is hidden; whoever fills it shows it again.
  Chips* chips() const { return total_->chip(); }
  void show() { total_->setVisible(true); }
  void hide();

  void setPots(const PotCollectionData::Pots& pots, const std::optional<MultiPotInfo::PotIndexes>& myPots = {});
  void clear() { setPots({}); }

  void makeRoomAbove(bool makes);  // for the number of the hand, which lies on the plate's rim

  void animatePotMultiplier(double multiplier, const rt::Ref<Lock>& lock) { total_->animateMultiply(multiplier, lock); }
  void resetPotMultiplier() { total_->resetMultiplier(); }
  double multiplier() const { return total_->multiplier(); }

  void touchBegan() override;

 private:
  void assemble() override;
  void showSidePots(bool isShown);
  void placeAmount();

  rt::Ref<TotalPotIndicator> total_;
  rt::Ref<MultiPotIndicator> sidePots_;
  rt::Ref<MultiPotInfo> info_;
  bool hasRoomAbove_ = false;
};

}  // namespace poker
