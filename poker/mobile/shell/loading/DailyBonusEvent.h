#pragma once

#include <string>

#include "runtime/Event.h"

namespace poker {

// What the daily bonus screen tells.
struct DailyBonusScreenData {
  std::string title;
  std::string dayText;     // the word behind each day's number
  int32_t day = 1;         // the present one, 1 to 7
  int32_t totalChips = 0;  // of the bonus
};

// The client has a daily bonus for the player, which the load screen shows.
class DailyBonusEvent : public rt::Event {
  RT_CLASS(DailyBonusEvent, rt::Event)
 public:
  static constexpr const char* SHOW_DAILY_BONUS = "showDailyBonus";

  explicit DailyBonusEvent(std::string_view type = SHOW_DAILY_BONUS, DailyBonusScreenData data = {})
      : Event(type), dailyBonusData(std::move(data)) {}

  const DailyBonusScreenData dailyBonusData;
};

}  // namespace poker
