#pragma once

#include <functional>
#include <string>

#include "core/shared/SharedInstance.h"
#include "core/utils/Bag.h"
#include "poker/mobile/AbstractController.h"

namespace poker {

class GameController;
class GameGestureControllerEvent;
class GameGesturesController;
class GameMoveEvent;
class GameRespectPresentEvent;
class GameView;
class MovePanelEvent;

// Counts how often the player acts by gesture and how often by button, and reports it when he opens his first table of
// a day. The counts are written when the table closes or the program goes to the background: a frame waits for the
// disk.
class GameGesturesStatisticsController : public AbstractController {
  RT_CLASS(GameGesturesStatisticsController, AbstractController)
 public:
  // Takes one record: what was counted, as in "gesture_fold", and the classes of the hands played and of its share in
  // all actions of that kind. As long as nobody reports, the counts go on.
  using Report = std::function<void(const std::string& gesture, int32_t gamesCount, int32_t actionCount)>;
  static inline Report report;

  GameGesturesStatisticsController(GameGesturesController& gestures, GameController& game, GameView& view)
      : AbstractController(Start::Later), gestures_(gestures), game_(game), view_(view) {}
  void construct() override;
  void destruct() override;

 private:
  void checkDay();
  void save();
  void sendAll() const;
  double count(std::string_view type, std::string_view kind) const;
  void add(std::string_view type, std::string_view kind);  // nothing for an empty kind

  void onMoveFinished(GameMoveEvent& event);
  void onMovePanel(MovePanelEvent& event);
  void onRespectPresented(GameRespectPresentEvent& event);
  void onRespectButton();
  void onGesture(GameGestureControllerEvent& event);
  void onTableOpened();
  void onHandEnded();

  GameGesturesController& gestures_;  // which owns this one
  GameController& game_;
  GameView& view_;
  rt::Ref<core::SharedInstance> store_;
  core::Bag bag_;
};

}  // namespace poker
