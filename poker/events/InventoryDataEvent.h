#pragma once

#include "core/event/DataEvent.h"

namespace poker {

// The player holds more or fewer of something. It bubbles from the item.
class InventoryDataEvent : public core::DataEvent {
  RT_CLASS(InventoryDataEvent, core::DataEvent)
 public:
  static constexpr const char* ITEM_AMOUNT_CHANGE = "itemAmountChange";

  using DataEvent::DataEvent;
};

}  // namespace poker
