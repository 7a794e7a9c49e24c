#pragma once

#include "poker/core/table/GameModel.h"
#include "poker/core/table/IGameController.h"
#include "poker/core/table/queue/Command.h"
#include "poker/core/table/queue/CommandsQueue.h"
#include "poker/data/table/GameData.h"

namespace poker {

class UniverseData;

// A command of the game model, with all that it needs within reach.
//
// Whatever it tells the screen or the game's listeners may close the table, or leave it for another one. Then the next
// thing that it asks for ends it.
class CoreGameCommand : public Command {
  RT_CLASS(CoreGameCommand, Command)
 public:
  CoreGameCommand();

  void setModel(GameModel* model);
  // At once and outside of the queue, with the commands that it appends. An error reaches the caller.
  void executeImmediately(GameModel& model);

 protected:
  GameModel& model() const;
  TableData* table() const { return model().table(); }
  GameData& game() const { return *table()->game(); }
  rt::Ref<GameClientData> me() const { return model().me(); }  // looked up anew: he may just have sat down
  Bufferizer& bufferizer() const { return model().bufferizer(); }
  CoreGameCommandFactory& commandFactory() const { return model().commandFactory(); }
  core::EvDispatcher& proxy() const { return model().proxy(); }
  TableManager& tableManager() const { return model().tableManager(); }
  Mover& mover() const { return model().mover(); }
  IGameController& controller() const { return model().controller(); }
  XProxyData* xproxy() const { return model().xproxy(); }
  UniverseData* universe() const;
  CommandsQueue* queue() const final;          // outside of one, that of the table
  void hold(const rt::Ref<Lock>& lock) const;  // the queue, until the screen releases it; null holds nothing
  void updateJumps() const;                    // where he can go from here, after what has changed about him

 private:
  GameModel* model_ = nullptr;
  uint32_t life_ = 0;
};

}  // namespace poker
