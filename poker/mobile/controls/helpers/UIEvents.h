#pragma once

#include "core/event/DataEvent.h"

namespace poker {

// The player has accepted one of two tasks. The event contains its offer.
class ValentineEvent : public core::DataEvent {
  RT_CLASS(ValentineEvent, core::DataEvent)
 public:
  static constexpr const char* VALENTINE_OFFER_ACCEPT = "valentineOfferAccept";

  using DataEvent::DataEvent;
};

class UIGestureEvent : public rt::Event {
  RT_CLASS(UIGestureEvent, Event)
 public:
  static constexpr const char* EVENT_ITEM_REMOVE = "eventItemRemove";  // a row was swiped away

  using Event::Event;
};

}  // namespace poker
