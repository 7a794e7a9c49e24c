#pragma once

#include "poker/core/table/GameModel.h"
#include "poker/core/table/queue/Command.h"
#include "poker/data/client/GameClientData.h"

namespace poker {

class UniverseData;

// A command of the game model, with all that it needs within reach.
class CoreGameCommand : public Command {
  RT_CLASS(CoreGameCommand, Command)
 public:
  CoreGameCommand();

  void setModel(GameModel* model) { model_ = model; }
  // At once and outside of the queue, with the commands that it appends. An error reaches the caller.
  void executeImmediately(GameModel& model);

 protected:
  GameModel& model() const { return *model_; }
  TableData* table() const { return model().table(); }
  rt::Ref<GameClientData> me() const { return model().me(); }  // looked up anew: he may just have sat down
  Bufferizer& bufferizer() const { return model().bufferizer(); }
  CoreGameCommandFactory& commandFactory() const { return model().commandFactory(); }
  core::EvDispatcher& proxy() const { return model().proxy(); }
  IGameController& controller() const { return model().controller(); }
  XProxyData* xproxy() const { return model().xproxy(); }
  UniverseData* universe() const;
  CommandsQueue* queue() const final;  // outside of one, that of the table

 private:
  GameModel* model_ = nullptr;
};

}  // namespace poker
