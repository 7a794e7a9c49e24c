#pragma once

#include "core/utils/Bag.h"
#include "poker/core/rooms/Rooms.h"
#include "poker/core/service/Service.h"

namespace poker {

// What happens at the room's tables comes only while a popup shows it: the popup begins when it reaches the stage, and
// ends when it leaves it.
class TableUpdates {
 public:
  void begin() {
    constexpr double DELAY = 100;
    isSeen_ = true;
    bag_.after(DELAY, [this] { tell(isWanted_); });
  }
  void end() {
    isSeen_ = false;
    bag_.empty();
    tell(false);
  }
  // Where not every page shows tables.
  void setWanted(bool isWanted) {
    isWanted_ = isWanted;
    if (isSeen_) tell(isWanted);
  }

 private:
  static void tell(bool isWanted) { Service::core().rooms()->setReceiveTableUpdates(isWanted); }

  bool isWanted_ = true;
  bool isSeen_ = false;
  core::Bag bag_;
};

}  // namespace poker
