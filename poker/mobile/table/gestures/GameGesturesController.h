#pragma once

#include "poker/mobile/AbstractController.h"

namespace poker {

class GameController;
class GameView;

// The gestures at one table.
class GameGesturesController : public AbstractController {
  RT_CLASS(GameGesturesController, AbstractController)
 public:
  // The lessons, by the names under which navigator, store and servers know them.
  static constexpr const char* RAISE_GESTURE_MAP = "raiseGestureMap.v2";
  static constexpr const char* FOLD_GESTURE_MAP = "foldGestureMap.v2";
  static constexpr const char* CALL_GESTURE_MAP = "callGestureMap";
  static constexpr const char* JUMP_GESTURE_MAP = "jumpGestureMap";
  static constexpr const char* JUMP_BLIND_GESTURE_MAP = "jumpGestureMapBlind";
  static constexpr const char* RESP_GESTURE_MAP = "respGestureMap";
  static constexpr const char* STRENCH_METER_GESTURE_MAP = "strenchMeterGestureMap";  // on the meter of a hand's worth
  static constexpr const char* ADD_FRIEND_GESTURE_MAP = "addFriendGestureMap";        // on friends for empty seats

  // Local stores: how often each lesson is still due, and how often the player acted by gesture.
  static constexpr const char* MAPS_STORE = "TVLM_GAME_GESTURES_WITH_MAPS";
  static constexpr const char* STATISTICS_STORE = "TVLM_GAME_GESTURES_STATISTICS";

  static constexpr const char* GAME_GESTURES_LOCK = "gameGestures";  // on the lock screen while a gesture runs

  GameGesturesController(GameController& /*game*/, GameView& /*view*/) {}
};

}  // namespace poker
