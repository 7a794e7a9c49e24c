#pragma once

#include "core/event/DataEvent.h"

namespace poker {

// A user has come closer to one level of an achievement. It bubbles from the level.
class AchievementDataEvent : public core::DataEvent {
  RT_CLASS(AchievementDataEvent, core::DataEvent)
 public:
  static constexpr const char* GRADE_STATE_CHANGE = "gradeStateChange";
  static constexpr const char* PROGRESS_CHANGE = "progressChange";

  using DataEvent::DataEvent;
};

}  // namespace poker
