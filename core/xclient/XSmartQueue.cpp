#include "core/xclient/XSmartQueue.h"

namespace core {

void XSmartQueue::enqueue(std::string data, int id) {
  if (nodes_.size() + 1 >= limit_) nodes_.pop_front();
  nodes_.push_back({id, std::move(data)});
}

bool XSmartQueue::shift(int64_t id) {
  if (!nodes_.empty() && id < nodes_.front().id) return false;
  while (!nodes_.empty() && nodes_.front().id < id) nodes_.pop_front();
  return true;
}

}  // namespace core
