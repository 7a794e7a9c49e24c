#pragma once

#include <optional>

#include "runtime/Geometry.h"
#include "runtime/device/Accelerometer.h"
#include "runtime/stage/TouchEvent.h"

namespace ui {

// Emulates the motion sensor on a developer's computer. The tilt is the pointer's distance from where it first moved,
// -1 or 1 at the edges of the stage. Listeners are called in order of registration; their priority is ignored.
class AccelerometerEmulator : public rt::EventDispatcher {
  RT_CLASS(AccelerometerEmulator, EventDispatcher)
 public:
  bool muted() const { return !enabled_; }
  bool enable() const { return enabled_; }
  void setEnable(bool value);
  void setRequestedUpdateInterval(double milliseconds) { interval_ = milliseconds == 0 ? 1 : milliseconds; }

  void addEventListener(std::string_view type, const rt::Listener& listener, bool capture = false, int priority = 0,
                        bool weak = false) override;
  void removeEventListener(std::string_view type, const rt::Listener& listener, bool capture = false) override;

 private:
  void update();
  void onMove(rt::TouchEvent& event);
  void tick();
  void sample();

  double interval_ = 1;
  std::optional<rt::Point> start_;
  rt::Point now_;
  uint32_t pending_ = 0;
  bool enabled_ = false;
};

}  // namespace ui
