#pragma once

#include "core/shared/SharedInstance.h"
#include "core/utils/Bag.h"
#include "poker/mobile/AbstractController.h"
#include "ui/controls/PopupNavigator.h"

namespace poker {

// Invites a guest who has never paid to play under his messenger's name, in its edition. It waits until he looks at his
// friends, the settings or his own profile, once a visit, and each time for more visits.
class LumzoEngageController : public AbstractController {
  RT_CLASS(LumzoEngageController, AbstractController)
 public:
  using AbstractController::AbstractController;

  void construct() override;
  void destruct() override { bag_.empty(); }

 private:
  void onTab();
  void onPopup(ui::PopupNavigatorEvent& event);
  void engage();

  core::Bag bag_;
  rt::Ref<core::SharedInstance> store_ = rt::make<core::SharedInstance>("lumzoEngage", "/");
};

}  // namespace poker
