#include "core/xclient/XSmartQueue.h"

namespace core {

void XSmartQueue::enqueue(std::string data, int id, Repeat repeat) {
  if (nodes_.size() + 1 >= limit_) nodes_.pop_front();
  nodes_.push_back({id, std::move(data), repeat});
}

bool XSmartQueue::shift(int64_t id) {
  if (!nodes_.empty() && id < nodes_.front().id) return false;
  while (!nodes_.empty() && nodes_.front().id < id) nodes_.pop_front();
  return true;
}

int XSmartQueue::dropUnrepeatable() {
  std::deque<XNode> kept;
  int dropped = 0;
  for (XNode& node : nodes_) {
    if (node.repeat == Repeat::No) {
      ++dropped;
    } else {
      node.id -= dropped;
      kept.push_back(std::move(node));
    }
  }
  nodes_ = std::move(kept);
  return dropped;
}

}  // namespace core
