#include "poker/mobile/shell/service/StatsController_Popups.h"

#include "poker/core/service/Service.h"
#include "poker/core/stats/Stats_.h"
#include "ui/controls/PopupNavigator.h"
#include "ui/core/ZeltoUI.h"
#include "ui/scene/Scene.h"

namespace poker {

using ui::PopupNavigatorEvent;

void StatsController_Popups::initializeOnConnectionEstablised_() {
  CoreServiceComponent::initializeOnConnectionEstablised_();
  bag.listen(ui::ZeltoUI::instance->scene(), PopupNavigatorEvent::POPUP_OPENED, this,
             &StatsController_Popups::onOpened);
}

void StatsController_Popups::onOpened(PopupNavigatorEvent& event) {
  if (event.targetPopup()) core().stats()->factory().popupOpened(*event.targetPopup())->send();
}

}  // namespace poker
