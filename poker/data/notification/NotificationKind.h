#pragma once

#include <span>

#include "poker/data/notification/NotificationData.h"

namespace poker {

// What the client knows of a type of notifications. A new one takes its constant and a row in `NotificationKind.cpp`;
// how the player sees it stands in `poker/mobile/NotificationView.h`.
struct NotificationKind {
  int32_t type;
  const char* name;  // that of its constant, for statistics
  rt::Ref<NotificationData> (*create)();
  bool (*inFeed)(const NotificationData&) = nullptr;  // whether it is an event for the feed; null for one that never is
  bool waitsForHand = false;                          // until the player's has ended

  static std::span<const NotificationKind> all();
  static const NotificationKind& of(int32_t type);  // a nameless one for an unknown type
  static bool isEvent(const NotificationData& notification);
};

}  // namespace poker
