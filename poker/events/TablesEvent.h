#pragma once

#include "core/event/AnyEvent.h"
#include "poker/data/location/IEnterTableParams.h"
#include "poker/data/table/TableData.h"

namespace poker {

// How the player comes to tables and leaves them, on the service. `data` is the server's message, where there is one.
class TablesEvent : public core::AnyEvent {
  RT_CLASS(TablesEvent, core::AnyEvent)
 public:
  // Before anything is sent. Whoever implements it takes the entry over, whoever prevents it ends it.
  static constexpr const char* ENTERING = "__TablesEvent.entering";
  static constexpr const char* ENTERED = "__TablesEvent.entered";
  static constexpr const char* LEFT = "__TablesEvent.left";
  static constexpr const char* UPDATED = "__TablesEvent.updated";         // without a table: all of the room
  static constexpr const char* ENTER_ERROR = "__TablesEvent.enterError";  // refused, lost or given up
  static constexpr const char* CREATED = "__TablesEvent.tableAdded";
  static constexpr const char* REMOVED = "__TablesEvent.tableRemoved";  // about to be

  using AnyEvent::AnyEvent;

  rt::Ref<TableData> table;  // where it is known
  rt::Ref<IEnterTableParams> enteringParams;
  bool enterErrorReasonCanceled = false;  // the client itself has given the entry up
};

}  // namespace poker
