#pragma once

#include "core/shared/SharedInstance.h"
#include "core/utils/Bag.h"
#include "poker/mobile/AbstractController.h"
#include "ui/controls/PopupNavigator.h"

namespace poker {

// In the messenger's edition, asks guests to log in with their messenger account, unless they have ever paid. Waits
// until the player looks at friends, settings or their own profile. Asks at most once per visit, at growing intervals.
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
