#pragma once

#include <functional>
#include <string>
#include <vector>

#include "runtime/Class.h"

namespace poker {

class CommandsQueue;

// What a command has come to. It goes through these in their order.
enum class Phase : uint8_t {
  IN_QUEUE,    // it waits
  PREPENDING,  // the commands that it wants before itself run
  EXECUTION,   // it runs, or has run and something that it has started is still going on
  FINISHED
};

// One step of what happens at a table.
class Command : public rt::Object {
  RT_CLASS(Command, rt::Object)
 public:
  using List = std::vector<rt::Ref<Command>>;
  using ErrorHandler = std::function<void(const std::string& command, const std::exception& error)>;

  // An error that escapes from the command goes to the handler, and the queue goes on.
  explicit Command(ErrorHandler onError = nullptr) : onError_(std::move(onError)) {}

  Phase phase() const { return phase_; }
  std::string toString() const override;  // its class, and its phase once it has begun

 protected:
  virtual CommandsQueue* queue() const { return queue_; }  // that took it last, or null
  virtual void execute_() {}
  virtual void breakExecution_() {}  // the queue was cleared while it was running

  // Run right before and right after it; appended ones come last.
  virtual List prependingCommands_() { return {}; }
  virtual List appendingCommands_() { return {}; }
  void appendCommand(const rt::Ref<Command>& command) { appended_.push_back(command); }
  List takeAppended() { return std::exchange(appended_, {}); }

 private:
  friend class CommandsQueue;
  void run(void (Command::*step)());

  ErrorHandler onError_;
  List appended_;
  CommandsQueue* queue_ = nullptr;
  Phase phase_ = Phase::IN_QUEUE;
};

}  // namespace poker
