#include "poker/data/config/StatType.h"

#include "core/utils/ArrayUtils.h"
#include "core/utils/Platform.h"

namespace poker {
namespace {

using core::setOf;

constexpr auto SERVER = setOf(StatType::RUN_STEP_SERVICE, StatType::OFFER_PERSONAL_INTERRACT);  // keep their names
constexpr auto SEPARATE = setOf(StatType::ENTER_TABLE_INITIATE);
constexpr auto WEB_ONLY = setOf(StatType::GAME_LACKCHIPS, StatType::ESCORT, StatType::CLICKER, StatType::FINGERPRINT,
                                StatType::CHAT_CMD, StatType::PROFILE_OPEN_PAGE, StatType::SOCIAL_REFERRER);
constexpr auto MOBILE_ONLY = setOf(StatType::PAYMENT_POPUP);
constexpr auto OFF = setOf(StatType::GAME_MOVE_POPUP_OVERLAP, StatType::GAME_END);

}  // namespace

std::string StatType::getStatType(std::string_view name) {
  if (SERVER.has(name)) return std::string(name);
  std::string own = "cl:" + std::string(name);
  bool isSeparate = SEPARATE.has(name);
  if (MOBILE_ONLY.has(name) || (isSeparate && core::Platform::mobile())) return own + "_MOB";
  return WEB_ONLY.has(name) || isSeparate ? own + "_WEB" : own;
}

bool StatType::isOff(std::string_view name) { return OFF.has(name); }

}  // namespace poker
