#pragma once

#include <limits>

#include "core/event/DataEvent.h"

namespace poker {

// The player asks for something about the croupier's tips.
class TipDataEvent : public core::DataEvent {
  RT_CLASS(TipDataEvent, core::DataEvent)
 public:
  static constexpr const char* REQUEST_SEND = "tipRequestSend";             // give one, on the `TipCollectionData`
  static constexpr const char* REQUEST_APPLY_GIFT = "tipRequestApplyGift";  // take its gifts, on a `TipData`; bubbles

  explicit TipDataEvent(std::string_view type = {}, bool bubbles = false, bool cancelable = false,
                        double amount = std::numeric_limits<double>::quiet_NaN())
      : DataEvent(type, bubbles, cancelable), value(amount) {}

  const double value;  // chips
};

}  // namespace poker
