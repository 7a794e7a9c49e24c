#pragma once

#include <string>

namespace poker {

// One thing that a player gets: an amount of money, a gift.
class IReward {
 public:
  virtual std::string rewardType() const = 0;  // "chips", "gift"

 protected:
  ~IReward() = default;
};

}  // namespace poker
