#pragma once

#include "poker/core/table/GameModel.h"

namespace poker {

// A game without a screen, in which nothing takes time. It plays recorded hands: whoever has one gives it a proxy of
// its own, prepares it with the table as it was, and lets the proxy tell what the server said.
class PureGameModel : public GameModel {
  RT_CLASS(PureGameModel, GameModel)
 public:
  void prepare(const rt::Ref<TableData>& table) override;  // and all that follows
  void log(const std::string&) override {}                 // that chat belongs to the player's table

 protected:
  void registerComponents() override;
  IGameController* getGameController() override;
};

}  // namespace poker
