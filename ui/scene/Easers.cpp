#include "ui/scene/Easers.h"

#include <cmath>
#include <numbers>

namespace ui {

double Linear::ease(double t) const {
  const double in = easeInFraction;
  const double out = easeOutFraction;
  if (in == 0 && out == 0) return t;
  const double speed = 1 / (1 - in / 2 - out / 2);
  if (t < in) return speed * t * t / (2 * in);
  if (t > 1 - out) {
    const double late = t - (1 - out);
    return speed * (1 - in / 2 - out + late * (2 - late / out) / 2);
  }
  return speed * (t - in / 2);
}

double FeatherEaseOut::ease(double t) const { return std::pow(t - 1, 3) + 1; }

double Bounce::easeOut(double time, double begin, double change, double duration) {
  double t = time / duration;
  auto arc = [&](double middle, double floor) {
    t -= middle / 2.75;
    return change * (7.5625 * t * t + floor) + begin;
  };
  if (t < 1 / 2.75) return arc(0, 0);
  if (t < 2 / 2.75) return arc(1.5, 0.75);
  if (t < 2.5 / 2.75) return arc(2.25, 0.9375);
  return arc(2.625, 0.984375);
}

double Elastic::easeOut(double time, double begin, double change, double duration, double amplitude, double period) {
  constexpr double TURN = 2 * std::numbers::pi;
  if (time == 0) return begin;
  const double t = time / duration;
  if (t == 1) return begin + change;
  if (period == 0) period = duration * 0.3;
  double phase = period / 4;
  if (amplitude == 0 || amplitude < std::abs(change)) {
    amplitude = change;
  } else {
    phase = period / TURN * std::asin(change / amplitude);
  }
  return amplitude * std::pow(2, -10 * t) * std::sin((time - phase) * TURN / period) + change + begin;
}

}  // namespace ui
