#pragma once

#include "core/event/AnyEvent.h"
#include "poker/data/user/PokerUser.h"

namespace poker {

// What VIP costs now, and how many have it, on the service.
class VipUpdateEvent : public core::AnyEvent {
  RT_CLASS(VipUpdateEvent, core::AnyEvent)
 public:
  static constexpr const char* PRICE_CHANGED = "__VipUpdateEvent.priceChanged";
  static constexpr const char* COUNT_CHANGED = "__VipUpdateEvent.countChanged";

  using AnyEvent::AnyEvent;

  rt::Ref<PokerUser> initiator;  // who bought it last; null where the server names nobody
};

}  // namespace poker
