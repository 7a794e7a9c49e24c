#pragma once

#include "core/event/DataEvent.h"

namespace poker {

// Changes of an offer.
class OfferDataEvent : public core::DataEvent {
  RT_CLASS(OfferDataEvent, core::DataEvent)
 public:
  static constexpr const char* STATUS_CHANGE = "statusChange";

  using DataEvent::DataEvent;
};

}  // namespace poker
