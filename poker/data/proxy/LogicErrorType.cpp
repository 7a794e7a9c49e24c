#include "poker/data/proxy/LogicErrorType.h"

#include <algorithm>
#include <array>

namespace poker {

bool LogicErrorType::has(std::string_view code) {
  static constexpr std::array<std::string_view, 36> codes{
      UNKNOWN_ERROR,
      LOAD_FAILED,
      ARG_INVALID_ID,
      TABLE_IS_FULL,
      TOURNAMENT_ALREADY_STARTED,
      TABLE_PLACE_RESERVED,
      CANNOT_FIND_TABLE,
      TABLE_PLACE_TAKEN,
      VIP_ONLY,
      WRONG_PASSWORD,
      RANK_TOO_HIGH,
      MUST_HAVE_ATLEAST_ONE_APPFRIEND,
      NOT_A_FRIEND_OF_CREATOR,
      WEEKLY_REG_TOO_LATE,
      WEEKLY_PLAY_TOO_LATE,
      WEEKLY_INVALID_ENTER_VARIANT,
      SHOOT_REGISTRATION_INVALID_TOURN_STATE,
      SHOOT_RETIRE_INVALID_TOURN_STATE,
      SHOOT_REGISTRATION_MAX_TOURN_PLAYERS_REACHED,
      SHOOT_SWAP_UNKNOWN_PLAYER,
      SHOOT_CORE_EXCEPTION,
      NOT_ENOUGH_CHIPS,
      MAX_CHEAP_DAILY,
      MAX_CHEAP_USER_DAILY,
      ERR_ARG_REQUIRED_TARGET,
      ERR_ARG_INVALID_TARGET,
      ERR_ALREADY_LINKED_USERS,
      ERR_ALREADY_REQUESTED,
      ERR_TARGET_DOES_NOT_EXIST,
      ERR_REQUEST_DELAY_ACTIVE,
      ERR_MAX_COUNT_REACHED,
      ERR_REQUEST_DOES_NOT_EXIST,
      ERR_NOT_LINKED_YET,
      TOO_FREQUENT_TRADEIN,
      NOT_ENOUGH_GIVE_ITEMS,
      ALREADY_HAVE_SIMILAR_TRADEIN,
  };
  return std::find(codes.begin(), codes.end(), code) != codes.end();
}

}  // namespace poker
