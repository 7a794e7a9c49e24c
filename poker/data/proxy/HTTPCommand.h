#pragma once

namespace poker {

// The paths of the game host's HTTP interface.
struct HTTPCommand {
  HTTPCommand() = delete;

  static constexpr const char* GIFT_REMOVE = "/gift/remove";
  static constexpr const char* GIFT_PRESENT = "/gift/present";
  static constexpr const char* GIFT_LIST = "/gift/list";
  static constexpr const char* COLLECTION_LIST = "/collection/list";
  static constexpr const char* COLLECTION_SELL = "/collection/reward";
  static constexpr const char* COLLECTION_TRADEIN = "/collection/tradein";
  static constexpr const char* COLLECTION_TRADEIN_REMOVE = "/collection/tradein_remove";
  static constexpr const char* BONUS_OFFER_CHECK = "/bonus/offer/check";
  static constexpr const char* BONUS_OFFER_ACTIVATE = "/bonus/offer/activate/";
  static constexpr const char* MYSTERY_GET = "/bonus/u2uchips/gather";
  static constexpr const char* SCRATCHERS_LOAD = "/scratchcards";
  static constexpr const char* SCRATCHERS_BUY = "/scratchcards/buy";
  static constexpr const char* SCRATCHERS_USE = "/scratchcards/use";
  static constexpr const char* GAME_RECORD_LOAD = "/history/umatch_replay";
  static constexpr const char* GAME_RECORD_SAVE = "/history/umatch_replay_save";
  static constexpr const char* BONUS_URL_USE = "/bonus/url/use";
  static constexpr const char* BONUS_DAILY_CHECK = "/bonus/daily/check";
  static constexpr const char* BUDDY_AUTO = "/buddy/autobuddy/";
  static constexpr const char* WEEKLY_POS = "/top/weekly_pos";
  static constexpr const char* FIND_TABLE = "/rooms/find_table";
  static constexpr const char* BONUS_INVITE_REQUEST = "/bonus/invite/request";
  static constexpr const char* BUDDY_REQUEST = "/buddy/request";
  static constexpr const char* BUDDY_UNLINK = "/buddy/unlink";
  static constexpr const char* BUDDY_CANCEL_REQUEST = "/buddy/cancel_request";
  static constexpr const char* BUDDY_DECLINE = "/buddy/decline";
  static constexpr const char* BUDDY_CONFIRM = "/buddy/confirm";
  static constexpr const char* SLOTS_MOBILE = "/slotsmobile";
  static constexpr const char* SLOTS_MOBILE_USE = "/slotsmobile/use";
  static constexpr const char* NROUNDS_SHOOT_EXPORT = "/socialaction/sitngonrounds/action_tournament";
  static constexpr const char* USER_SET_NAME = "/user/set_name";
  static constexpr const char* USER_EXPORT = "/user/export";
};

}  // namespace poker
