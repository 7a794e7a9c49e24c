#pragma once

#include <optional>

#include "runtime/Geometry.h"
#include "ui/scene/DisplayObject.h"
#include "ui/scene/Easers.h"
#include "ui/scene/Tweens.h"

// The ways in which cards, chips and gifts cross the felt. Points are dp from the centre of the parent, for the
// target's own centre; times are milliseconds.
//
// The caller starts what he gets. A flight only watches its target, so whoever starts it holds the target until then.
namespace poker {

rt::Ref<ui::BaseTween> fly(ui::DisplayObject& target, const rt::Point& from, const rt::Point& to, int32_t duration,
                           double delay = 0, const ui::Completion& completion = {});

// The same with a turn, from the target's present `rotation`, in degrees.
rt::Ref<ui::BaseTween> rotationFly(ui::DisplayObject& target, const rt::Point& from, const rt::Point& to,
                                   double endRotation, int32_t duration, double delay,
                                   const ui::Completion& completion = {});

// On a curve that bows toward the middle of the table.
struct Curve {
  static constexpr int32_t NO_FADE = -1;

  int32_t duration = 0;
  int32_t fadeDuration = NO_FADE;  // after the flight; 0 is at once
  double delay = 0;
  double divisor = 2;       // a larger one makes a flatter curve
  bool avoidsBoard = true;  // where its middle would lie on the board, it goes around a corner
  rt::Ref<ui::IEaser> easer = nullptr;
  std::optional<rt::Point> control = {};  // in place of all that
};
// The completion runs when the target has arrived, before it fades. Those that are added to the result run at the end.
rt::Ref<ui::BaseTween> bezierFly(ui::DisplayObject& target, const rt::Point& from, const rt::Point& to,
                                 const Curve& curve, const ui::Completion& completion = {});

}  // namespace poker
