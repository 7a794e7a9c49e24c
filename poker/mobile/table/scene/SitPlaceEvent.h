#pragma once

#include "runtime/Event.h"

namespace poker {

class SitPlaceEvent : public rt::Event {
  RT_CLASS(SitPlaceEvent, Event)
 public:
  static constexpr const char* HIDE_FAST_BUTTONS = "hideFastButtons";        // bubbles: all menus of people close
  static constexpr const char* SHOW_FAST_BUTTONS = "showFastButtons";        // of another player's seat
  static constexpr const char* RESPECT_BUTTON_CLICK = "respectButtonClick";  // bubbles
  static constexpr const char* STRENGTH_CLICK = "strengthClick";             // bubbles: the own cards or their meter

  using Event::Event;
};

}  // namespace poker
