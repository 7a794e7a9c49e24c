#pragma once

#include "core/event/AnyEvent.h"

namespace poker {

// What happens to a promotion: on the promotion itself, and its start and end on the service, too.
class StockUnitEvent : public core::AnyEvent {
  RT_CLASS(StockUnitEvent, core::AnyEvent)
 public:
  static constexpr const char* STARTED = "__StockUnitEvent.started";
  static constexpr const char* FINISHED = "__StockUnitEvent.finished";
  static constexpr const char* CHANGE = "__StockUnitEvent.change";          // what it says or offers
  static constexpr const char* TIME_CHANGE = "__StockUnitEvent.timerTick";  // each second
  static constexpr const char* TIME_FLUID_CHANGED = "__StockUnitEvent.timeFluidTick";
  static constexpr const char* COUNTLEFT_CHANGED = "__StockUnitEvent.countsChanged";
  static constexpr const char* SUSPENDED_CHANGED = "__StockUnitEvent.suspendedChanged";     // a pause is over
  static constexpr const char* SUSPENDED_TIME_CHANGED = "__StockUnitEvent.suspendChanged";  // each second of a pause
  static constexpr const char* ANNOUNCE = "__StockUnitEvent.announce";  // a stage is due, which is `data`

  using AnyEvent::AnyEvent;
  StockUnitEvent(const StockUnitEvent& other) : AnyEvent(other), stock(other.stock) {}

  rt::Ref<rt::EventDispatcher> stock;  // the `StockUnit`
  template <class Unit>
  Unit* unit() const {  // null where it is of another kind
    return dynamic_cast<Unit*>(stock.get());
  }
};

}  // namespace poker
