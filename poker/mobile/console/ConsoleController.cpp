#include "poker/mobile/console/ConsoleController.h"

#include "poker/mobile/PopupKinds.h"
#include "poker/mobile/theme/ComponentNames.h"
#include "ui/core/ZeltoUI.h"
#include "ui/scene/Scene.h"

namespace poker {

void ConsoleController::construct() {
  constexpr int32_t BESIDE_CROUPIER = -58;
  button_ = ui::Group::ui<ui::Button>({.top = 0, .centerX = BESIDE_CROUPIER})
                .look(ComponentNames::BUTTON_BLUE)
                .set(&ui::Button::setLabel, "Console")
                .click(this, &ConsoleController::showConsole);
  ui::ZeltoUI::instance->scene()->superAddChild(button_);
}

void ConsoleController::destruct() {
  popup_ = nullptr;
  if (const auto button = std::exchange(button_, nullptr)) {
    ui::ZeltoUI::instance->scene()->superRemoveChild(button.get());
  }
}

void ConsoleController::showConsole() {
  if (!popup_) {
    popup_ = rt::make<ConsolePopup>();
    popup_->listen(ui::Popup::CLOSE_POPUP, this, &ConsoleController::onClosed);
  }
  button_->setVisible(!PopupKinds::openPopup(popup_, PopupLayer::Top));
}

}  // namespace poker
