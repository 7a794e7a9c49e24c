#pragma once

#include "core/event/AnyEvent.h"
#include "poker/data/table/TableData.h"

namespace poker {

// The opening and closing of the player's table, on the service.
class GameLaunchEvent : public core::AnyEvent {
  RT_CLASS(GameLaunchEvent, core::AnyEvent)
 public:
  static constexpr const char* CAN_OPEN = "__GameLaunchEvent.canOpen";  // whoever prevents it drops the table
  static constexpr const char* OPEN = "__GameLaunchEvent.open";         // the model is prepared
  static constexpr const char* SUCCESSFULLY_OPENED = "__GameLaunchEvent.opened";
  static constexpr const char* CAN_CLOSE = "__GameLaunchEvent.canClose";  // whoever prevents it keeps the game open
  static constexpr const char* CLOSE = "__GameLaunchEvent.close";
  static constexpr const char* SUCCESSFULLY_CLOSED = "__GameLaunchEvent.closed";

  using AnyEvent::AnyEvent;

  rt::Ref<TableData> table;
  bool jumpInProgress = false;  // of the last two: another table follows
};

}  // namespace poker
