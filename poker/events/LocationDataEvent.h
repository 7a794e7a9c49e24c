#pragma once

#include "core/event/DataEvent.h"

namespace poker {

class LocationDataEvent : public core::DataEvent {
  RT_CLASS(LocationDataEvent, core::DataEvent)
 public:
  static constexpr const char* BACKEND_CHANGE = "locationBackendChange";
  static constexpr const char* ROOM_CHANGE = "locationRoomChange";
  static constexpr const char* SHOOT_CHANGE = "locationShootChange";
  static constexpr const char* TABLE_CHANGE = "locationTableChange";
  static constexpr const char* PLAYING_CHANGE = "locationPlayingChange";
  static constexpr const char* ONLINE_CHANGE = "locationOnlineChange";  // bubbles
  static constexpr const char* INSITE_CHANGE = "locationInSiteChange";
  static constexpr const char* CHANGE = "locationChange";  // after any of them; bubbles

  using DataEvent::DataEvent;
};

}  // namespace poker
