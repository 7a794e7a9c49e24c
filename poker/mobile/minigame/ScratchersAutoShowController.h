#pragma once

#include "core/utils/Bag.h"
#include "poker/mobile/AbstractController.h"
#include "ui/controls/PopupNavigator.h"

namespace poker {

class ScratchersData;

// Shows the scratch cards by itself to a player who holds some and touches nothing for a while: twice at most, and not
// soon after he has closed them.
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
  int64_t lastShowTime_ = 0;  // when they were closed last; 0 for never
};

}  // namespace poker
