#pragma once

#include "core/utils/Bag.h"
#include "poker/data/minigame/ScratchersData.h"
#include "poker/mobile/AbstractController.h"
#include "ui/controls/PopupNavigator.h"

namespace poker {

// Opens the scratch cards automatically for a player who has some and touches nothing for a while. Pauses after they
// were closed, and stops when they have been opened twice, even by the player.
class ScratchersAutoShowController : public AbstractController {
  RT_CLASS(ScratchersAutoShowController, AbstractController)
 public:
  static constexpr int MAX_SHOWS = 2;
  static constexpr int MIN_INTERVAL = 5;  // minutes

  using AbstractController::AbstractController;
  void construct() override;
  void destruct() override;

 private:
  void updateAutoshow();
  void startAutoshow();
  void stopAutoshow();
  void onPress();
  void tryShow();
  void onPopupOpened(ui::PopupNavigatorEvent& event);
  void onPopupClosed(ui::PopupNavigatorEvent& event);

  rt::Ref<ScratchersData> data_;
  core::Bag run_;
  core::Bag armed_;
  int shows_ = 0;
  int64_t lastShowTime_ = 0;  // when the cards were last closed; 0 for never
};

}  // namespace poker
