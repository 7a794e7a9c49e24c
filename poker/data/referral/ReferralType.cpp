#include "poker/data/referral/ReferralType.h"

#include <algorithm>
#include <array>

namespace poker {

bool ReferralType::isValid(std::string_view type) {
  static constexpr std::array<std::string_view, 15> ALL{
      ROOM,  BANK,    SMARTSIT,  SMARTSIT_PLAY, INVITE_WINDOW,    TUTOR,       TABLE, SOCIAL_ACTION, GAME_RECORD,
      SHOOT, PROFILE, USER_GIFT, TABLE_INVITE,  ZELTO_SCREEN_URL, NAVIGATE_URL};
  return std::ranges::find(ALL, type) != ALL.end();
}

std::string ReferralType::getFirstValid(const rt::Value& value) {
  if (value.isText()) return isValid(*value.text()) ? *value.text() : "";
  if (const rt::List* list = value.list()) {
    for (const rt::Value& item : list->items) {
      if (item.isText() && isValid(*item.text())) return *item.text();
    }
  }
  if (const rt::Ref<rt::Map> map{value.map()}) {
    for (const auto& entry : *map) {
      if (isValid(entry.key)) return entry.key;
    }
  }
  return {};
}

}  // namespace poker
