#include "poker/data/achievement/AchievementType.h"

#include <algorithm>
#include <iterator>

namespace poker {
namespace {

struct Kind {
  std::string_view type;
  bool isPrivate = false;
  bool hasShortTargets = false;
  std::string_view progressColumn = {};
};

constexpr Kind KINDS[] = {
    {.type = AchievementType::APPFRIENDS},
    {.type = AchievementType::CHIPS, .hasShortTargets = true, .progressColumn = "chips"},
    {.type = AchievementType::CHIPS_WIN, .hasShortTargets = true},
    {.type = AchievementType::LEVEL},
    {.type = AchievementType::MATCHES},
    {.type = AchievementType::MATCHES_WIN},
    {.type = AchievementType::TOUR_SITNGO_MATCHES},
    {.type = AchievementType::TOUR_SITNGO_WINS},
    {.type = AchievementType::TOUR_WEEKLY_MATCHES},
    {.type = AchievementType::TOUR_WEEKLY_WINS},
    {.type = AchievementType::TWOPAIRS_WINS},
    {.type = AchievementType::SET_WINS},
    {.type = AchievementType::STRAIGHT_WINS},
    {.type = AchievementType::FLASH_WINS},
    {.type = AchievementType::FULLHOUSE_WINS},
    {.type = AchievementType::QUAD_WINS},
    {.type = AchievementType::STRAIGHT_FLASH_WINS},
    {.type = AchievementType::ROYAL_FLASH_WINS},
    {.type = AchievementType::COINS_GIFTED, .isPrivate = true},
    {.type = AchievementType::SHOOT_COUNT},
    {.type = AchievementType::SHOOT_WINS},
    {.type = AchievementType::VISITS_IN_A_ROW, .progressColumn = "daily_bonus_days"},
    {.type = AchievementType::TOURN_SITNGO_NROUNDS_WINS},
};

constexpr std::string_view NEW_TYPE;  // none at present

const Kind& kindOf(std::string_view type) {
  static constexpr Kind NONE{};
  const auto* found = std::ranges::find(KINDS, type, &Kind::type);
  return found == std::end(KINDS) ? NONE : *found;
}

}  // namespace

std::vector<std::string> AchievementType::getAll() {
  std::vector<std::string> types;
  for (const Kind& kind : KINDS) types.emplace_back(kind.type);
  return types;
}

bool AchievementType::isValid(std::string_view type) { return !kindOf(type).type.empty(); }
bool AchievementType::isPrivate(std::string_view type) { return kindOf(type).isPrivate; }
bool AchievementType::isNew(std::string_view type) { return !type.empty() && type == NEW_TYPE; }
bool AchievementType::needFormatFalue(std::string_view type) { return kindOf(type).hasShortTargets; }
std::string_view AchievementType::getProgressColumns(std::string_view type) { return kindOf(type).progressColumn; }

}  // namespace poker
