#pragma once

#include "ui/controls/ListCollection.h"

namespace poker {

// What others did for the player lately.
class IActivityFeed {
 public:
  // Null before the login.
  static inline IActivityFeed* instance = nullptr;

  // Of `EventCenterData`, the newest first.
  virtual ui::ListCollection& eventCenterCollection() const = 0;

 protected:
  ~IActivityFeed() = default;
};

}  // namespace poker
