#pragma once

#include "poker/mobile/AbstractController.h"

namespace poker {

// Measures how long it takes from the login until the player's network is there. Once for each start of a login.
class LoadGameStatisticsController : public AbstractController {
  RT_CLASS(LoadGameStatisticsController, AbstractController)
 public:
  using AbstractController::AbstractController;

  void construct() override;
  void destruct() override;

 protected:
  void assemble() override;

 private:
  void onLogin();
  void onReady();

  bool isNew_ = false;      // the device had never come so far when this run began
  bool isWaiting_ = false;  // between the two calls above
  int64_t loggedInAt_ = 0;  // milliseconds; 0 before the login
};

}  // namespace poker
