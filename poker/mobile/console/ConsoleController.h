#pragma once

#include "poker/mobile/AbstractController.h"
#include "poker/mobile/console/ConsolePopup.h"

namespace poker {

// Shows a button, on top of everything else, that opens the developers' console.
class ConsoleController : public AbstractController {
  RT_CLASS(ConsoleController, AbstractController)
 public:
  using AbstractController::AbstractController;
  void construct() override;
  void destruct() override;

 private:
  void showConsole();
  void onClosed() { button_->setVisible(true); }

  rt::Ref<ui::Button> button_;
  rt::Ref<ConsolePopup> popup_;  // null until it is first shown
};

}  // namespace poker
