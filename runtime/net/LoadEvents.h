#pragma once

#include "runtime/Event.h"

// The events of everything that loads. Loading ends with `Event::COMPLETE` or an `ErrorEvent`.
namespace rt {

class ProgressEvent : public Event {
  RT_CLASS(ProgressEvent, Event)
 public:
  static constexpr const char* PROGRESS = "progress";

  explicit ProgressEvent(std::string_view type = PROGRESS, double loaded = 0, double total = 0)
      : Event(type), bytesLoaded(loaded), bytesTotal(total) {}

  double bytesLoaded;
  double bytesTotal;  // 0 while unknown
};

class ErrorEvent : public Event {
  RT_CLASS(ErrorEvent, Event)
 public:
  static constexpr const char* IO_ERROR = "ioError";

  explicit ErrorEvent(std::string_view type = IO_ERROR, std::string message = {})
      : Event(type), text(std::move(message)) {}

  std::string text;
};

}  // namespace rt
