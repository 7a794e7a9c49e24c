#pragma once

#include <limits>

#include "poker/core/table/queue/CommandsQueue.h"

namespace poker {

class GameModel;

// The queue of a table. It gives its commands the game model, and says on the model's event proxy when it is empty.
//
// After a while in the background, or without the line, whole hands wait. Those that are over run without the screen's
// animations and pauses, so that the player is back in the running hand at once.
class GameCommandsQueue : public CommandsQueue {
  RT_CLASS(GameCommandsQueue, CommandsQueue)
 public:
  explicit GameCommandsQueue(GameModel* model) : model_(model) {}

  bool ignoreLocks = false;  // nothing holds it; without a screen
  bool log = true;

  std::deque<rt::Ref<Command>>& list() { return commands(); }
  using CommandsQueue::locksCount;

  static bool isStartOfHand(const Command& command);  // no two of them should wait
  int32_t startsWaiting() const;                      // of hands
  void push(const rt::Ref<Command>& command) override;
  void lock(const rt::Value& key) override;
  void unlock(const rt::Value& key) override;

 protected:
  void onNextPhase() override;
  void onAllCommandsAreExecuted() override;
  bool executionIsLocked() const override;

 private:
  bool isBehind_ = false;
  int64_t lastStart_ = std::numeric_limits<int32_t>::min();  // when it came
  GameModel* model_;
};

}  // namespace poker
