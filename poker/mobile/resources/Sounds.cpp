#include "poker/mobile/resources/Sounds.h"

#include "core/utils/ArrayUtils.h"

namespace poker {

namespace {

std::string oneOf(const std::vector<std::string>& variants) { return core::ArrayUtils::getRandomElement(variants); }

}  // namespace

std::string Sounds::CARD_SHUFFLE_SOUND() { return oneOf({CARD_SHUFFLE_1, CARD_SHUFFLE_2, CARD_SHUFFLE_3}); }
std::string Sounds::CARD_FLIP_SOUND() { return oneOf({CARD_FLIP_1, CARD_FLIP_2, CARD_FLIP_3}); }
std::string Sounds::SCRATCH_SOUND() { return oneOf({SCRATCH_SCRATCH, SCRATCH_SCRATCH_1, SCRATCH_SCRATCH_2}); }
std::string Sounds::SWAP_TICKETS_SOUND() { return oneOf({SCRATCH_SWAP_TICKETS_1, SCRATCH_SWAP_TICKETS_2}); }

std::vector<std::string> Sounds::getAll() {
  return {
      BUY_CHIPS,
      BUY_GOLD,
      BUY_RESPECTS,
      MENU_SLIDES,
      EVENT,
      NOTIFY,
      WINDOW_OPENED,
      WINDOW_CLOSED,
      ALLIN,
      BET_RAISE,
      BIG_BET_RAISE,
      CALL,
      CHECK,
      FOLD,
      GET_CHIPS,
      MOVE_ENDING,
      MOVE_TIMEOUT,
      MUSIC,
      WIN,
      WIN_BIG,
      YOUR_MOVE,
      CARD_SHUFFLE_1,
      CARD_SHUFFLE_2,
      CARD_SHUFFLE_3,
      CARD_FLIP_1,
      CARD_FLIP_2,
      CARD_FLIP_3,
      GIFT_RESPECT,
      TABLE_LEAVE,
      TABLE_SIT_DOWN,
      TABLE_STAND_UP,
      BECOME_CROUPIER,
      MESSAGE_SENT,
      POT,
      COMBINATION_LIGHT,
      JUMP,
      BELL,
      FOLD_RAISE_1,
      FOLD_RAISE_2,
      FOLD_RAISE_3,
      FOLD_RAISE_4,
      FOLD_RAISE_5,
      RAISE_MOVE_LOOP,
      SCRATCH_BUY,
      SCRATCH_WIN,
      SCRATCH_LOSE,
      SCRATCH_NEW,
      SCRATCH_SCRATCH,
      SCRATCH_SCRATCH_1,
      SCRATCH_SCRATCH_2,
      SCRATCH_SWAP_TICKETS_1,
      SCRATCH_SWAP_TICKETS_2,
      SCRATCH_ERASE_1,
      NY_FIREWORK,
      NY_SNOWFALL,
      NY_BELLS,
      NY_RESPECT,
      MAY9_PLANE,
  };
}

}  // namespace poker
