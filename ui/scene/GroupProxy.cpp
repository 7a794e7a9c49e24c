#include "ui/scene/GroupProxy.h"

#include <algorithm>

namespace ui {

bool GroupProxy::superHasChild(const Node* node) const {
  return std::find(ownChildren().begin(), ownChildren().end(), node) != ownChildren().end();
}

void GroupProxy::superAddChild(const rt::Ref<Node>& node) {
  insertOwn(node, static_cast<int32_t>(ownChildren().size()));
}

}  // namespace ui
