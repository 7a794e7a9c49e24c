#pragma once

#include "core/event/DataEvent.h"

namespace poker {

class TableDataEvent : public core::DataEvent {
  RT_CLASS(TableDataEvent, core::DataEvent)
 public:
  static constexpr const char* DATA_CHANGE = "dataChange";            // the table was read
  static constexpr const char* OCCUPANCY_CHANGE = "occupancyChange";  // it became empty or full, or is so no more
  static constexpr const char* TABLE_COLLECTION_CHANGE = "tableCollectionChange";  // tables came or went

  using DataEvent::DataEvent;
};

}  // namespace poker
