#pragma once

#include <vector>

#include "core/stat/StatEvent.h"
#include "runtime/Loop.h"

namespace core {

// Where statistics events go. It collects them for a moment and sends them together: the wait begins with the first of
// a batch, and later ones don't extend it. A batch that waits keeps its back end alive.
class StatBackend : public rt::Object {
 public:
  static inline bool sendOnDestroy = false;  // what still waits then; else it is dropped

  int type() const { return type_; }  // the bit of `StatEvent::backends` that it answers to
  void sendEvent(const rt::Ref<StatEvent>& event);
  virtual void destroy();

 protected:
  using Events = std::vector<rt::Ref<StatEvent>>;

  StatBackend(int type, double bulkDelay) : type_(type), bulkDelay_(bulkDelay) {}
  virtual void sendEvents(const Events& events) = 0;

 private:
  void sendQueue();

  int type_;
  double bulkDelay_;  // milliseconds
  rt::Loop::TimerId timer_ = 0;
  Events queue_;
  bool isDestroyed_ = false;
};

}  // namespace core
