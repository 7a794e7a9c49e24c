#pragma once

#include <cstdint>

namespace poker {

// How far two players are on their way to be friends.
struct BuddyState {
  BuddyState() = delete;

  enum : int32_t {
    NOT_BUDDY = 0,
    REQUESTED = 1,  // the player has asked, and the other one hasn't answered yet
    BUDDY = 2
  };
};

}  // namespace poker
