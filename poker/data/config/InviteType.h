#pragma once

namespace poker {

// How the player can invite his friends.
struct InviteType {
  InviteType() = delete;

  static constexpr const char* NONE = "none";
  static constexpr const char* SIMPLE = "simple_invite";
  static constexpr const char* BONUS = "bonus_invite";  // both get something for it
};

}  // namespace poker
