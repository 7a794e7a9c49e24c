#pragma once

#include "core/utils/Bag.h"
#include "poker/data/client/GameClientData.h"
#include "poker/mobile/AbstractController.h"
#include "runtime/Loop.h"

namespace poker {

class GameController;
class GameGestureControllerEvent;
class GameView;

// Leads whoever sits alone to company: a line says that nobody else is there, and then the lessons on changing tables
// come and go until he has left, or has company, or doesn't want to see them.
class ForeverAloneController : public AbstractController {
  RT_CLASS(ForeverAloneController, AbstractController)
 public:
  static constexpr int32_t _NOTIFY_DELAY = 6000;
  static constexpr int32_t _GESTURE_DELAY = 4000;
  static constexpr int32_t _GESTURE_HIDE_DELAY = 6000;

  ForeverAloneController(GameController& game, GameView& view) : game_(game), view_(view) {}
  void construct() override;
  void destruct() override;
  void waitWasTouched();  // the game model has shown or hidden the line of the screen

 private:
  void evaluate();
  void setActive(bool active);
  void showNotice();
  bool isBusy() const;
  void step();
  void hideMap();
  void onTouchEnd();
  void onGesture(GameGestureControllerEvent& event);
  void onGestureEnd(GameGestureControllerEvent& event);

  GameController& game_;  // which owns this one
  GameView& view_;
  bool isActive_ = false;   // he is alone
  std::string gestureMap_;  // the present lesson; empty between the rounds
  bool isGestureRunning_ = false;
  bool waitLabelIsBusy_ = false;  // the game model's own text stands there
  rt::Alarm timer_;
  core::Bag table_;
};

}  // namespace poker
