#include "ui/scene/BezierTween.h"

#include <cmath>
#include <stdexcept>

namespace ui {

namespace {

constexpr double FIRST = 0.0001;

void bindNode(TweenTarget& target, const Node& node, std::string_view property, const char* usual) {
  const std::string name(property.empty() ? usual : property);
  try {
    target.bind(node, name);
  } catch (const std::invalid_argument&) {
    throw std::invalid_argument("BezierTween: target hasn't property " + name);
  }
}

}  // namespace

void BezierTween::describe(rt::Members<BezierTween>& members) {
  members.property<&BezierTween::t, &BezierTween::setT>("t");
}

BezierTween::BezierTween(Node* node, const rt::Point& start, const rt::Point& end,
                         const std::vector<rt::Point>& controls, int32_t duration, std::string_view xProperty,
                         std::string_view yProperty, double delay, const rt::Ref<IEaser>& easer,
                         const Completion& completion)
    : Tween(this, "t", FIRST, 1, duration, delay, easer, completion), node_(node), points_(controls) {
  points_.insert(points_.begin(), start);
  points_.push_back(end);
  bindNode(x_, *node, xProperty, "xGlobal");
  bindNode(y_, *node, yProperty, "yGlobal");
}

void BezierTween::setT(double t) {
  t_ = t;
  rt::Ref<Node> node = node_.lock();
  if (!node) return;
  const auto degree = static_cast<double>(points_.size() - 1);
  rt::Point point;
  double binomial = 1;
  for (double i = 0; i <= degree; ++i) {
    const double weight = binomial * std::pow(t, i) * std::pow(1 - t, degree - i);
    point.x += weight * points_[static_cast<size_t>(i)].x;
    point.y += weight * points_[static_cast<size_t>(i)].y;
    binomial *= (degree - i) / (i + 1);
  }
  x_.write(*node, point.x);
  y_.write(*node, point.y);
  node->invalidate();
}

}  // namespace ui
