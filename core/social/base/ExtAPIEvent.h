#pragma once

#include "core/event/AnyEvent.h"

namespace social {

// An event of the network's page, under the page's own name for it.
class ExtAPIEvent : public core::AnyEvent {
  RT_CLASS(ExtAPIEvent, core::AnyEvent)
 public:
  explicit ExtAPIEvent(std::string_view type = {}, const rt::Value& payload = {}) : AnyEvent(type) { data = payload; }
};

}  // namespace social
