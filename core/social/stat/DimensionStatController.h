#pragma once

#include <optional>
#include <string>

#include "runtime/Loop.h"
#include "runtime/stage/Stage.h"

namespace social {

// Tells the statistics how large the game is in its page, once a size has lasted. On a device nobody reports one.
class DimensionStatController : public rt::EventDispatcher {
  RT_CLASS(DimensionStatController, rt::EventDispatcher)
 public:
  // Listeners see the stage as the events' target.
  explicit DimensionStatController(rt::Stage* stage = nullptr) : stage_(stage) {}

  static constexpr const char* RESIZE = "resize";

  void setSize(double width, double height);
  double width() const { return width_; }
  double height() const { return height_; }
  void destroy() { timer_.stop(); }

 protected:
  rt::Object* eventTarget() override { return stage_ ? stage_.get() : static_cast<rt::Object*>(this); }

 private:
  void report();

  rt::Weak<rt::Stage> stage_;
  double width_ = 0;
  double height_ = 0;
  rt::Alarm timer_;
};

}  // namespace social
