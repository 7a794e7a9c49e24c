#pragma once

#include <cstdint>

namespace poker {

// The kinds of chats.
struct ChatType {
  ChatType() = delete;

  enum : int32_t { ROOM = 1, GAME = 2, GAME_LOG = 3, MODER = 4, PRIVATE = 5 };

  // For statistics; null for what is no kind.
  static const char* toString(int32_t type) {
    constexpr const char* NAMES[] = {"unknown", "room", "game", "game_log", "moder", "private"};
    return type >= 0 && type <= PRIVATE ? NAMES[type] : nullptr;
  }
};

// What has become of a message.
struct MessageStatusType {
  MessageStatusType() = delete;

  enum : int32_t {
    NORMAL = 0,
    ABBUSED = 1,          // the player has complained about it
    FREQUENT_ABBUSE = 2,  // he may not: he complains too often
    DELETED = 3,          // by a moderator
    ABBUSE_APPLYED = 4    // a complaint that was acted on
  };
};

}  // namespace poker
