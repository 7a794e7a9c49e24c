#pragma once

#include <deque>
#include <vector>

#include "poker/core/table/queue/Command.h"

namespace poker {

// Runs commands one after the other. Whoever needs time holds the queue under a key: a `Lock`, any object or a text.
// Each key is held once; the queue keeps it alive until it is given back.
//
// Adding a command and giving a key back run the queue before they return.
class CommandsQueue : public rt::Object {
  RT_CLASS(CommandsQueue, rt::Object)
 public:
  ~CommandsQueue() override;

  int32_t count() const { return static_cast<int32_t>(commands_.size()); }
  virtual void push(const rt::Ref<Command>& command);
  virtual void unshift(const rt::Ref<Command>& command);  // before all others, but for one that has begun

  virtual void lock(const rt::Value& key);  // a null one and a released lock hold nothing
  virtual void unlock(const rt::Value& key);
  virtual void clear();  // the keys stay

 protected:
  std::deque<rt::Ref<Command>>& commands() { return commands_; }
  const std::deque<rt::Ref<Command>>& commands() const { return commands_; }
  Command* currentCommand() const { return commands_.empty() ? nullptr : commands_.front().get(); }
  const std::vector<rt::Value>& locks() const { return locks_; }
  bool isHeldBy(const rt::Value& key) const;
  int32_t locksCount() const { return static_cast<int32_t>(locks_.size()) + (isExecuting_ ? 1 : 0); }
  bool isExecuting() const { return isExecuting_; }
  virtual bool executionIsLocked() const { return isExecuting_ || !locks_.empty(); }

  virtual void onNextPhase() {}               // of the current command, before it acts on it
  virtual void onAllCommandsAreExecuted() {}  // after each run that leaves nothing

 private:
  void take(const rt::Ref<Command>& command);
  void placeInFront(const Command::List& list);
  void run();
  void step(const rt::Ref<Command>& command);

  std::deque<rt::Ref<Command>> commands_;
  std::vector<rt::Value> locks_;
  bool isExecuting_ = false;
};

}  // namespace poker
