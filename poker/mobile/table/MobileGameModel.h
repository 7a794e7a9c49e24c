#pragma once

#include "poker/core/table/GameModel.h"
#include "poker/mobile/table/GameController.h"

namespace poker {

class ChaseStateDataEvent;

// The game model with its screen: it puts the table into the view, hides the way there behind a fade, and leads back to
// the lobby. View and controller are made with the first table and serve all later ones.
class MobileGameModel : public GameModel {
  RT_CLASS(MobileGameModel, GameModel)
 public:
  // They lock the scene: while a table opens and closes, and at the start of the program.
  static constexpr const char* CLOSE_GAME_LOCK = "closeGame";
  static constexpr const char* OPEN_GAME_LOCK = "openGame";
  static constexpr const char* LOAD_GAME_LOCK = "loadGame";

  // What other features bring to each table. Set before the service is made.
  static inline std::vector<void (*)(CoreServiceComponentCollection&)> guests;

  GameView* gameView() const { return gameView_.get(); }
  GameController* gameController() const { return gameController_.get(); }  // null before the first table

  void prepare(const rt::Ref<TableData>& table) override;
  void start() override;
  void ready() override;
  void finish() override;

  // Runs `then` behind a black screen. What an earlier fade still had to do is done first.
  void fadeIn(std::function<void()> then);
  void fadeOut();  // and gives the screen back to the player

 protected:
  void registerComponents() override;
  void initialize_() override;
  void destroy_() override;
  std::unique_ptr<CoreGameCommandFactory> createCommandFabric() const override;
  IGameController* getGameController() override { return gameController_.get(); }

 private:
  static constexpr const char* FADE_PAUSE = "FADE_IN";

  void onChaseStarted(ChaseStateDataEvent& event);
  void onChaseCompleted(ChaseStateDataEvent& event);
  void showGame();
  void offerBuyIn();
  void showLobby();
  void offerTournament();
  void removeLocks();
  void finishFade();

  rt::Ref<GameView> gameView_;
  rt::Ref<GameController> gameController_;
  std::function<void()> faded_;  // what waits for the black screen
};

}  // namespace poker
