#pragma once

#include <cstdint>
#include <deque>
#include <string>

namespace core {

// The last frames that were sent, in order, for the case that the server missed some.
class XSmartQueue {
 public:
  enum class Repeat : bool { No, Yes };
  struct XNode {
    int id;
    std::string data;
    Repeat repeat;
  };

  // Holds one frame less than the limit; the oldest one goes first.
  explicit XSmartQueue(size_t limit) : limit_(limit) {}

  void enqueue(std::string data, int id, Repeat repeat);
  // Drops the frames below the id; false when some from the id on are gone already.
  bool shift(int64_t id);
  // Drops what isn't to be sent twice, and says how many frames that were. Later ones move up into their numbers.
  int dropUnrepeatable();
  void clear() { nodes_.clear(); }

  auto begin() const { return nodes_.begin(); }
  auto end() const { return nodes_.end(); }

 private:
  size_t limit_;
  std::deque<XNode> nodes_;
};

}  // namespace core
