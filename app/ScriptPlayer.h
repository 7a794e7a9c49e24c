#pragma once

#include <functional>
#include <optional>
#include <random>
#include <string>
#include <string_view>
#include <vector>

#include "runtime/Bitmap.h"
#include "runtime/Geometry.h"
#include "runtime/stage/Stage.h"

namespace app {

// Uses the program as a player would, by a script with a command a line (or between semicolons):
//
//   see play                # waits until he could touch it, as all that follow do
//   tap play
//   doubletap felt
//   hold avatar 800         # milliseconds
//   drag raise 0 -80        # dp
//   touch 284 160           # a place, in dp
//   finger 240 120          # a finger goes down there and stays, another one with each such line
//   move -150 0             # all of them together, in dp
//   lift                    # all of them
//   wait 2000               # milliseconds
//   key back                # or escape, enter
//   shot table.png
//
// A control is found by its name for statistics, its name on the 2D stage, or a text that it shows. What doesn't appear
// within half a minute ends the script with an exception that says what was missing.
class ScriptPlayer {
 public:
  // Lets time go by: a headless program turns its loop, a test moves its clock.
  using Pass = std::function<void(double milliseconds)>;
  using Capture = std::function<rt::Ref<rt::Bitmap>()>;

  // The seed decides how long each of his taps lasts.
  ScriptPlayer(rt::Ref<rt::Stage> stage, Pass pass, Capture capture = {}, uint32_t seed = 1)
      : stage_(std::move(stage)), pass_(std::move(pass)), capture_(std::move(capture)), chance_(seed) {}

  void play(std::string_view script);

  // ---- The same by hand, for tests

  bool sees(std::string_view control) const { return find(control).has_value(); }
  rt::Point see(std::string_view control);  // gives its centre, in pixels of the 2D stage
  void tap(std::string_view control) { press(see(control), tapTime()); }
  void doubleTap(std::string_view control);
  void hold(std::string_view control, double milliseconds) { press(see(control), milliseconds); }
  void drag(std::string_view control, double dxDp, double dyDp);
  void touch(double xDp, double yDp);
  void finger(double xDp, double yDp);
  void move(double dxDp, double dyDp, int steps = 12);  // of a frame each
  void lift();
  void wait(double milliseconds) { pass_(milliseconds); }
  void key(std::string_view name);
  void shot(const std::string& file);

 private:
  std::optional<rt::Point> find(std::string_view control) const;
  double tapTime() { return 40 + chance_() % 211; }  // milliseconds
  void press(const rt::Point& at, double milliseconds);
  void run(std::string_view line);

  rt::Ref<rt::Stage> stage_;
  Pass pass_;
  Capture capture_;
  std::mt19937 chance_;
  std::vector<rt::Point> fingers_;  // that are down
};

}  // namespace app
