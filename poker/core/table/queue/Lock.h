#pragma once

#include <functional>
#include <string>

#include "runtime/Event.h"

namespace poker {

class CommandsQueue;

// Holds a queue until something has ended, such as an animation. It is released once and for good; then it dispatches
// `rt::Event::COMPLETE`.
//
//   auto lock = rt::make<Lock>("fold");
//   view->fold(client, lock->completion());
//   return lock;
class Lock : public rt::EventDispatcher {
  RT_CLASS(Lock, rt::EventDispatcher)
 public:
  explicit Lock(std::string name = {}) : name_(std::move(name)) {}

  void release_();
  bool released() const { return released_; }

  // Releases the lock when it is called, or in the next turn when the last copy dies uncalled: no broken animation can
  // hold the queue for ever.
  std::function<void()> completion();

  std::string toString() const override { return name_.empty() ? "Lock" : "Lock[" + name_ + "] "; }

 private:
  friend class CommandsQueue;

  std::string name_;
  rt::Weak<CommandsQueue> queue_;
  bool released_ = false;
};

}  // namespace poker
