#pragma once

#include "runtime/Loop.h"

namespace core {

// Ticks at a fixed interval while it has listeners. Countdowns with the same interval can share one instance.
class TickTimer : public rt::EventDispatcher {
  RT_CLASS(TickTimer, rt::EventDispatcher)
 public:
  static constexpr const char* TICK = "tick";

  explicit TickTimer(double milliseconds) : interval_(milliseconds) {}

  void addEventListener(std::string_view type, const rt::Listener& listener, bool capture = false, int priority = 0,
                        bool weak = false) override;
  void removeEventListener(std::string_view type, const rt::Listener& listener, bool capture = false) override;
  bool running() const { return alarm_.running(); }

 private:
  void tick();

  double interval_;
  rt::Alarm alarm_;
};

}  // namespace core
