#pragma once

#include "core/utils/Bag.h"
#include "poker/data/table/SitngoTablePrototypeData.h"
#include "poker/events/TablesEvent.h"
#include "poker/mobile/controls/sliders/SelectTableSlider.h"
#include "poker/mobile/tables/RoomUtils.h"
#include "ui/controls/Radio.h"
#include "ui/controls/ToggleGroup.h"
#include "ui/scene/HGroup.h"

namespace poker {

// The way to a sit-and-go: speed and seats, the price, and how many players are waiting there. A price leads into its
// room, since only from inside the client hears who waits.
class SNGPanel : public ui::Group {
  RT_CLASS(SNGPanel, Group)
 public:
  void setUp();  // each time that the panel is shown
  void stop();

 protected:
  void assemble() override;

 private:
  TablesWanted wanted() const;  // by the chosen option and price
  double buyin() const;
  std::string sliderText(double price) const;
  void setGroup(const rt::Ref<TablePrototypeData>& group);
  void updateSliderValues();
  bool changeRoom();
  void showPlace();
  void follow();

  void onOption();
  void onSlider();
  void onRoomEntered();
  void onTablesUpdated(TablesEvent& event);
  void updatePlayersStatus();
  void showPrizes();
  void updatePlayButton();
  void onMinus() { slider_->setValue(slider_->value() - 1); }
  void onPlus() { slider_->setValue(slider_->value() + 1); }
  void onManualClick();
  void onPlayClick();
  void autoStart();

  rt::Ref<ui::Radio> st6_, f6_, f9_;
  rt::Ref<ui::ToggleGroup> options_;
  rt::Ref<SelectTableSlider> slider_;
  rt::Ref<ui::Label> playersStatus_, least_, most_;
  rt::Ref<ui::HGroup> prizes_;  // cups, with what they are worth at this price
  std::vector<double> shownPrizes_;
  rt::Ref<ui::Button> playButton_;
  rt::Ref<SitngoTablePrototypeData> group_;  // whose fee the price shows
  bool isSettingUp_ = false;                 // what slider and options say meanwhile isn't the player's
  bool isStarting_ = false;                  // as soon as he is in the room, unless he thinks better of it
  core::Bag service_;
};

}  // namespace poker
