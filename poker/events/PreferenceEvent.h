#pragma once

#include "core/event/DataEvent.h"

namespace poker {

// A user's preference has changed.
class PreferenceEvent : public core::DataEvent {
  RT_CLASS(PreferenceEvent, core::DataEvent)
 public:
  explicit PreferenceEvent(std::string_view type = CHANGE, std::string_view name = {}, int32_t value = 0)
      : DataEvent(type), changedType(name), changedValue(value) {}

  const std::string changedType;  // a `PreferenceType`
  const int32_t changedValue;
};

}  // namespace poker
