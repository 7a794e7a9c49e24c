#pragma once

#include "poker/mobile/popups/events/EventNotifyPopup.h"

namespace poker {

// Chooses the toast for an event.
struct EventNotifyPopupFactory {
  EventNotifyPopupFactory() = delete;

  // Throws for a type that has none.
  static const rt::Class& getClass(const EventCenterData& item);
  static rt::Ref<EventNotifyPopup> get(const rt::Ref<EventCenterData>& item);  // filled
};

}  // namespace poker
