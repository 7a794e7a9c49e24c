#pragma once

#include "runtime/Value.h"

namespace host {

class World;
struct PlayedHand;

// As if the house had many tables, all hands of a week are numbered. Whoever plays one with a round number is rewarded.
class Milestones {
 public:
  static constexpr const char* PROMOTION = "milestone_hand";

  explicit Milestones(World& owner) : world_(owner) {}

  int64_t number();  // of the hand that is dealt now; 0 while the promotion doesn't run
  // What the hand's end says of its number. Those who played a milestone get their rewards.
  rt::Ref<rt::Map> finish(const PlayedHand& hand, int64_t number);
  rt::Ref<rt::Map> state() const;  // as clients know it

 private:
  World& world_;
  int64_t last_ = 0;
};

}  // namespace host
