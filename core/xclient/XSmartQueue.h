#pragma once

#include <cstdint>
#include <deque>
#include <string>

namespace core {

// The last frames that were sent, in order, for the case that the server missed some.
class XSmartQueue {
 public:
  struct XNode {
    int id;
    std::string data;
  };

  // Holds one frame less than the limit; the oldest one goes first.
  explicit XSmartQueue(size_t limit) : limit_(limit) {}

  void enqueue(std::string data, int id);
  // Drops the frames below the id; false when some from the id on are gone already.
  bool shift(int64_t id);
  void clear() { nodes_.clear(); }

  auto begin() const { return nodes_.begin(); }
  auto end() const { return nodes_.end(); }

 private:
  size_t limit_;
  std::deque<XNode> nodes_;
};

}  // namespace core
