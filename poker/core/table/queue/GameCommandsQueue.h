#pragma once

#include "poker/core/table/queue/CommandsQueue.h"

namespace poker {

class GameModel;

// The queue of a table. It gives its commands the game model, and says on the model's event proxy when it is empty.
class GameCommandsQueue : public CommandsQueue {
  RT_CLASS(GameCommandsQueue, CommandsQueue)
 public:
  explicit GameCommandsQueue(GameModel* model) : model_(model) {}

  bool ignoreLocks = false;  // nothing holds it; without a screen
  bool log = true;

  std::deque<rt::Ref<Command>>& list() { return commands(); }
  using CommandsQueue::locksCount;

  void lock(const rt::Value& key) override;
  void unlock(const rt::Value& key) override;

 protected:
  void onNextPhase() override;
  void onAllCommandsAreExecuted() override;
  bool executionIsLocked() const override { return !ignoreLocks && CommandsQueue::executionIsLocked(); }

 private:
  GameModel* model_;
};

}  // namespace poker
