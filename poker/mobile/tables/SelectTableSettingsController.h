#pragma once

#include "core/utils/Bag.h"
#include "poker/data/table/TableData.h"
#include "poker/events/GameLaunchEvent.h"
#include "poker/mobile/AbstractController.h"
#include "poker/mobile/tables/EnterGameEvents.h"
#include "poker/mobile/tables/SelectTableSettings.h"

namespace poker {

// Remembers for one login how the player came to his tables and with what, so that the lobby offers the same again: it
// opens the selection anew from which he went to the table that he leaves.
class SelectTableSettingsController : public AbstractController {
  RT_CLASS(SelectTableSettingsController, AbstractController)
 public:
  using AbstractController::AbstractController;

  void construct() override;
  void destruct() override;

  // Null until he has been at such a table.
  SelectTableSettings* common() const { return common_.get(); }
  SelectTableSettings* sng() const { return sng_.get(); }
  SelectTableSettings* getSettingByRoomProtoType(int32_t type) const;

  double lastInGameSmallBlind() const { return lastInGameSmallBlind_; }  // at a usual table of Hold'em; or not a number

  // The chips that he last brought to a table of that blind, as far as he still has them; or not a number.
  enum class Cap : bool { None, OwnChips };
  double getEnterChips(double smallBlind, Cap cap = Cap::OwnChips) const;
  void setEnterChips(double chips);  // to the open table

 private:
  static constexpr double NONE = std::numeric_limits<double>::quiet_NaN();

  rt::Ref<SelectTableSettings>& recordOf(int32_t roomType);
  void onEnterAuto(EnterGameAutoEvent& event);
  void onEnterManual(EnterGameManualEvent& event);
  void onOpened(GameLaunchEvent& event);
  void onState();
  void onClosed();
  void showSelection();
  void noteTable();

  rt::Ref<SelectTableSettings> common_, sng_;
  enum class Way : uint8_t { None, Auto, Manual } way_ = Way::None;
  int32_t lastRoomType_ = 0;
  int32_t lastPokerType_ = 0;
  double lastInGameSmallBlind_ = NONE;
  double enterChips_ = NONE;
  double enterSmallBlind_ = NONE;
  rt::Ref<TableData> table_;
  core::Bag bag_;
  core::Bag ofTable_;
};

}  // namespace poker
