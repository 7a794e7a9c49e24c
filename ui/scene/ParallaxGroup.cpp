#include "ui/scene/ParallaxGroup.h"

#include <algorithm>
#include <cmath>

#include "ui/core/ZeltoUI.h"
#include "ui/core/dpi.h"

namespace ui {

// ---- The children and where they belong

ParallaxGroup::Record ParallaxGroup::recordOf(Node& node) {
  Record record{&node, {&Node::setXGlobal, node.xGlobal(), 1}, {&Node::setYGlobal, node.yGlobal(), 1}};
  if (node.hasLeft) {
    record.x = {&Node::setLeft, node.left(), 1};
  } else if (node.hasRight) {
    record.x = {&Node::setRight, node.right(), -1};
  } else if (node.hasHorizontalCenter) {
    record.x = {&Node::setHorizontalCenter, node.horizontalCenter(), 1};
  }
  if (node.hasTop) {
    record.y = {&Node::setTop, node.top(), 1};
  } else if (node.hasBottom) {
    record.y = {&Node::setBottom, node.bottom(), -1};
  } else if (node.hasVerticalCenter) {
    record.y = {&Node::setVerticalCenter, node.verticalCenter(), 1};
  }
  return record;
}

void ParallaxGroup::forget(const Node* node) {
  std::erase_if(records_, [node](const Record& record) { return record.node == node; });
}

void ParallaxGroup::addChildAt(const rt::Ref<Node>& node, int32_t index) {
  forget(node.get());
  records_.push_back(recordOf(*node));
  Group::addChildAt(node, index);
  updateListening();
}

void ParallaxGroup::removeChild(Node* node) {
  rt::Ref<Node> removed = node;
  Group::removeChild(node);
  forget(node);
  updateListening();
}

void ParallaxGroup::removeAllChildren(int32_t from) {
  Group::removeAllChildren(from);
  std::erase_if(records_, [this](const Record& record) { return !hasChild(record.node); });
  updateListening();
}

void ParallaxGroup::dispose() {
  records_.clear();
  Group::dispose();
}

// ---- The shift

void ParallaxGroup::updateParallax() {
  const AccelerometerManager& accelerometer = *ZeltoUI::instance->accelerometerManager();
  auto shift = [this](double tilt, unsigned longest) {
    const unsigned reach = longest > parallaxDepth_ ? longest - parallaxDepth_ : 1;
    return static_cast<int32_t>(std::floor(std::clamp(tilt, -1.0, 1.0) * reach * dpi + 0.5));
  };
  const int32_t x = shift(accelerometer.accelerationX(), MAX_OFFSET_X);
  const int32_t y = shift(-accelerometer.accelerationY(), MAX_OFFSET_Y);
  for (const Record& record : records_) {
    (record.node->*record.x.set)(record.x.value + x * record.x.direction);
    (record.node->*record.y.set)(record.y.value + y * record.y.direction);
  }
}

void ParallaxGroup::updateListening() {
  AccelerometerManager& accelerometer = *ZeltoUI::instance->accelerometerManager();
  if (numChildren() > 0 && visible() && includeInLayout() && hasStage()) {
    updateParallax();
    accelerometer.listenAccelerometer(this, &ParallaxGroup::onSample);
  } else {
    accelerometer.unlistenAccelerometer(this, &ParallaxGroup::onSample);
  }
}

void ParallaxGroup::onSample(rt::AccelerometerEvent& event) {
  if (event.timestamp - ZeltoUI::instance->accelerometerManager()->lastTimestamp() < minUpdateInterval) {
    updateParallax();
  }
}

void ParallaxGroup::setVisible(bool visible) {
  if (this->visible() == visible) return;
  Group::setVisible(visible);
  updateListening();
}

void ParallaxGroup::setIncludeInLayout(bool include) {
  if (includeInLayout() == include) return;
  Group::setIncludeInLayout(include);
  updateListening();
}

void ParallaxGroup::onAddToStage() {
  Group::onAddToStage();
  updateListening();
}

void ParallaxGroup::onRemoveFromStage() {
  Group::onRemoveFromStage();
  updateListening();
}

}  // namespace ui
