#include "core/social/stat/SocialStatEvent.h"

namespace social {

SocialStatEvent::SocialStatEvent(std::string eventType, const rt::Value& fields) : StatEvent(std::move(eventType)) {
  if (!fields.map()) return;
  for (const auto& [name, field, erased] : *fields.map()) set(name, field);
}

SocialStatEvent::SocialStatEvent(std::string eventType, double number, const rt::Value& fields)
    : SocialStatEvent(std::move(eventType), fields) {
  value = number;
}

}  // namespace social
