#include "poker/mobile/table/Hits.h"

#include "poker/mobile/table/gestures/GameGestureMapsNavigator.h"
#include "poker/mobile/table/panels/GameSettingsPanel.h"
#include "ui/controls/LockScreen.h"
#include "ui/controls/NotifyNavigator.h"
#include "ui/controls/PopupNavigator.h"
#include "ui/core/TouchManager.h"
#include "ui/core/ZeltoUI.h"
#include "ui/scene/Scene.h"

namespace poker {

bool isTouchAboveTable() {
  const ui::ZeltoUI& root = *ui::ZeltoUI::instance;
  const auto* touched = dynamic_cast<const ui::Node*>(root.touchManager()->nodeUnderMouse());
  if (touched && !touched->hasStage()) return true;
  for (; touched; touched = touched->parent()) {
    if (touched == root.scene()->popups() || touched == root.scene()->notifyNavigator() ||
        touched == root.scene()->lockScreen() ||
        dynamic_cast<const GameGestureMapsNavigator*>(touched) || dynamic_cast<const GameSettingsPanel*>(touched)) {
      return true;
    }
  }
  return false;
}

}  // namespace poker
