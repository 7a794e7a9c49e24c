#pragma once

#include "poker/core/service/CoreServiceComponent.h"
#include "poker/mobile/minigame/ScratchersPopup.h"
#include "ui/controls/PopupNavigator.h"

namespace poker {

// The statistics of scratch cards: a record for each one that was decided on their popup.
class ScratchersStatController : public CoreServiceComponent {
  RT_CLASS(ScratchersStatController, CoreServiceComponent)
 public:
  bool willAutoShow = false;  // the next popup opens by itself

 protected:
  void initializeLately_() override;
  void destroy_() override;

 private:
  void onPopupOpened(ui::PopupNavigatorEvent& event);
  void onPopupClosed();
  void onWasted();

  rt::Ref<ScratchersPopup> popup_;
  core::Bag opened_;
  std::string interfaceOnOpen_;  // "table", or the screen of the lobby
  int32_t closeCount_ = 0;       // there
  int64_t delayStart_ = 0;
  bool autoShow_ = false;
};

}  // namespace poker
