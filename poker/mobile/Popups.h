#pragma once

#include <functional>
#include <string>

#include "poker/data/money/MoneyType.h"
#include "poker/data/user/PokerUser.h"

// What the popups of the game show, for `PopupRouter::show`. Where a record names a user, it is the player himself as
// long as nobody else is set.
namespace poker {

class SNGResultData;
class StockUnitHand;
class StockUnitNRounds;
class StockUnitOffer;
class StockUnitQuestPack;
class StockUnitTournPack;
class TableData;

rt::Ref<PokerUser> ownPlayer();  // null before the login

// ---- Money and players

// "chips", "respects" or "coins"; with an amount it comes filled in.
struct ShowBank {
  rt::Ref<PokerUser> user = ownPlayer();
  std::string tab = "chips";
  int32_t currency = MoneyType::CHIPS;
  double amount = 0;
};

// A player's profile, with one of its tabs: "profile", "achievements", "collections" or "gifts".
struct ShowProfile {
  rt::Ref<PokerUser> user = ownPlayer();
  std::string tab = "profile";
  rt::Value data;
};

struct ShowUserOptions {};  // name, photo and account

struct ShowChooseGift {
  rt::Ref<PokerUser> user;  // without one, for the whole table
  bool closeAfterSend = false;
  bool alwaysNotify = false;
};

struct ShowBuddies {  // asks whether somebody shall become a buddy
  rt::Ref<PokerUser> user;
};

struct GiveRespect {  // to somebody at the table, or to everybody there
  rt::Ref<PokerUser> user;
  int32_t count = 1;
};

struct ShowInvite {};  // friends into the game

struct ShowTableInvite {  // friends to a seat at this table
  std::function<void(const rt::Ref<PokerUser>&)> invite;
};

// ---- Tables and tournaments

struct ShowSelectTable {};

struct ShowBrowseTables {
  int32_t roomPrototypeType = 0;
  int32_t pokerType = 0;
};

struct ShowCroupier {};

struct ShowTournament {
  int32_t roomPrototypeType = -1;  // the tab that was used last
};

struct ShowSNGEnter {
  int32_t seat = 0;
  rt::Ref<TableData> table;
  std::function<void()> enter;  // he has confirmed
};

struct ShowSNGResult {
  rt::Ref<SNGResultData> result;
};

// The weekly tournament ends for today, or the player has lost all of its chips.
struct ShowPlayLocked {
  std::function<void()> closed;
};
struct ShowNoWeeklyChips {};

// ---- Promotions

struct ShowOffer {
  rt::Ref<StockUnitOffer> unit;
};
struct ShowAnnyversaryHand {
  rt::Ref<StockUnitHand> unit;
};
struct ShowNRounds {
  rt::Ref<StockUnitNRounds> unit;
};
struct ShowQuestPack {
  rt::Ref<StockUnitQuestPack> unit;
};
struct ShowTournPack {
  rt::Ref<StockUnitTournPack> unit;
};
struct ShowScratchers {};

// ---- Notices and help

struct ShowHelp {};  // the rules, at the table
struct ShowLicense {};
struct ShowSupport {};  // questions with answers, and a way to write to the staff
struct ShowRate {};
struct ShowDuplicate {};   // the same player has logged in elsewhere
struct ShowDeprecated {};  // the servers want a newer program

}  // namespace poker
