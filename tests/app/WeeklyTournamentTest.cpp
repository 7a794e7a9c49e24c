#include <climits>

#include "host/Announcements.h"
#include "host/World.h"
#include "poker/core/rooms/Rooms.h"
#include "poker/core/service/Service.h"
#include "poker/data/UniverseData.h"
#include "poker/data/config/ConfigurationData.h"
#include "poker/data/money/UserMoneyData.h"
#include "poker/data/notification/NotificationCollectionData.h"
#include "poker/data/notification/NotificationDataType.h"
#include "poker/data/room/RoomCollectionData.h"
#include "poker/data/room/WeekRoomData.h"
#include "poker/data/user/PokerUser.h"
#include "poker/events/WeekRoomDataEvent.h"
#include "poker/mobile/I.h"
#include "poker/mobile/PopupRouter.h"
#include "poker/mobile/show/Tables.h"
#include "poker/mobile/tables/EnterGameEvents.h"
#include "runtime/Json.h"
#include "tests/app/Phone.h"
#include "ui/controls/PopupNavigator.h"
#include "ui/scene/Scene.h"

using namespace poker;

namespace {

struct Ears : rt::Object {
  explicit Ears(std::vector<int32_t>& prices) : bought(prices) {}
  void hear(EnterTournamentEvent& event) {
    bought.push_back(event.params ? event.params->priceVariant->idx() : -1);
    event.stopImmediatePropagation();  // the host has no such room
  }
  void hearPurchase(WeekRoomDataEvent& event) {
    bought.push_back(event.buyData->idx());
    event.stopImmediatePropagation();
  }
  std::vector<int32_t>& bought;
};

class WeeklyTournamentTest : public PhoneTest {
 protected:
  void announce(const char* result) {
    host.world.announcements.tell(
        me(), {.type = NotificationDataType::NOTIFICATION_WK_RESULT, .data = rt::readJson(result).value});
    pass(1500);
  }
  // A tournament that the host doesn't have: the client gets its records from here.
  static void have(const std::string& room) {
    const auto json = [](const std::string& text) { return rt::readJson(text).value; };
    UniverseData::current()->config()->readExternal(json(R"({"tour_weekly": {"reg_stop": 7200, "play_stop": 600,
        "sblist": [50, 250, 1000],
        "reward": {"coins": {"1": 100, "3": 50, "10": 20}, "respects": {"1": 50, "3": 20, "10": 10}},
        "participate_cost": [[2000, 10000, 1], [2, 10000, 0], [100000, 60000, 1], [10, 60000, 0], [20, 150000, 0],
                             [50, 500000, 0]]}})"));
    const std::string end = std::to_string(host::Calendar::now() + 2 * 86400 + 5 * 3600 + 600);
    UniverseData::current()->readExternal(json(R"({"rooms": {"backends": [{"id": "b1", "host": "h", "port": [1]}],
        "groups": [{"id": "weekly", "ident": "weekly", "type": 2, "rang": 50,
                    "tgroups": [{"id": "w1", "ident": "weekly", "small_blind": 50}],
                    "rooms": [{"id": "week", "backend": "b1", "idx": 0, "poker_type": 0, "currency": 4,
                               "bank": 5000000, "end_time": )" +
                                               end + room + "}]}]}}"));
  }
  static WeekRoomData& week() {
    return *dynamic_cast<WeekRoomData*>(
        UniverseData::current()->rooms()->getRooms(RoomPokerType::HOLDEM, RoomPrototypeType::WEEK).front().get());
  }
  void open() {
    ui::ZeltoUI::instance->scene()->popups()->closeAllPopups();
    pass(400);
    ASSERT_TRUE(I::view->show(ShowTournament{RoomPrototypeType::WEEK}));
    pass(1000);
  }
  size_t kept() const { return host.world.announcements.of(me())->items.size(); }
};

// It comes once, and the host forgets it when he has read it.
TEST_F(WeeklyTournamentTest, ThePlayerReadsHowHeDid) {
  startUnseen(1136);
  expectLobby();
  const size_t before = kept();
  announce(R"({"place": 2, "reward_coins": 50, "reward_respects": 20, "reward_chips": 30500})");
  look("won");
  EXPECT_TRUE(sees("You are one of the winners!"));
  EXPECT_EQ(kept(), before + 1);
  player->tap("Great!");
  pass(1000);
  EXPECT_EQ(kept(), before);
  EXPECT_FALSE(sees("You are one of the winners!"));

  announce(R"({"place": 1234})");
  look("lost");
  EXPECT_TRUE(sees("Better luck next week"));
  player->tap("Close");
  pass(1000);
  EXPECT_EQ(kept(), before);
  EXPECT_TRUE(sees(LOBBY));
}

TEST_F(WeeklyTournamentTest, WhatThePlayerSeesDependsOnHisPart) {
  startUnseen(1136);
  expectLobby();
  open();
  look("closed");

  have("");
  open();
  look("prices");
  std::vector<int32_t> bought;
  const auto ears = rt::make<Ears>(bought);
  ui::ZeltoUI::instance->scene()->listen(EnterTournamentEvent::JOIN_TABLE, ears.get(), &Ears::hear, INT_MAX);
  player->touch(445, 125);
  pass(300);
  look("too-dear");
  EXPECT_TRUE(sees("bank"));
  player->touch(445, 227);
  pass(300);
  look("chosen");
  EXPECT_FALSE(sees("bank"));
  player->tap("play");
  EXPECT_EQ(bought, std::vector<int32_t>{0});

  have(R"(, "participated": 1)");
  Service::core().me()->money()->setWeeklyChips(1874200);
  week().setMyPosition(12);
  week().setMyPositionPercent(5);
  open();
  look("taking-part");
  player->tap("rules");
  pass(600);
  look("rules");

  have(R"(, "participated": 0, "registration_locked": 1)");
  open();
  look("late");

  I::view->show(ShowNoWeeklyChips{});
  pass(1000);
  look("no-chips");
}

TEST_F(WeeklyTournamentTest, WhoHasLostEverythingBuysAgain) {
  startUnseen(1136);
  expectLobby();
  have(R"(, "participated": 1)");
  Service::core().rooms()->changeRoom(rt::Value("week"));
  std::vector<int32_t> bought;
  const auto ears = rt::make<Ears>(bought);
  week().listen(WeekRoomDataEvent::REQUEST_BUY, ears.get(), &Ears::hearPurchase, INT_MAX);
  const auto choose = [this](double y) {
    ASSERT_TRUE(I::view->show(ShowNoWeeklyChips{}));
    pass(500);
    player->touch(284, y);
    pass(300);
  };
  choose(203);
  look("chosen");
  UserMoneyData& money = *Service::core().me()->money();
  money.setReserve(MoneyType::COINS, money.coins() - 1);
  pass(100);
  EXPECT_FALSE(sees("buy_weekly_chips")) << "for coins that are tied up elsewhere";
  money.setReserve(MoneyType::COINS, 0);
  pass(100);
  player->tap("buy_weekly_chips");
  pass(500);
  EXPECT_EQ(bought, std::vector<int32_t>{1});
  EXPECT_FALSE(sees("buy_weekly_chips"));
}

TEST_F(WeeklyTournamentTest, TheTabsShowTheirPanels) {
  startUnseen(1136);
  expectLobby();
  ASSERT_TRUE(I::view->show(ShowTournament{}));
  pass(1000);
  EXPECT_TRUE(sees("browse_tables")) << "sit-and-go comes first";
  player->tap("Weekly");
  pass(500);
  EXPECT_TRUE(sees("rules"));
  EXPECT_FALSE(sees("browse_tables"));
  player->tap("Sit & Go");
  pass(500);
  EXPECT_TRUE(sees("browse_tables"));
  look("back");
}

TEST_F(WeeklyTournamentTest, TheEndLeadsAwayFromTheTableOnce) {
  startUnseen(1136);
  expectLobby();
  int left = 0;
  const ShowPlayLocked record{[&left] { ++left; }};
  ASSERT_TRUE(I::view->show(record));
  pass(1000);
  look("over");
  I::view->show(record);  // nothing: it is open
  pass(57'000);
  EXPECT_EQ(left, 0);
  pass(1500);
  EXPECT_EQ(left, 1);
  EXPECT_TRUE(sees(LOBBY));
  ASSERT_TRUE(I::view->show(record));
  pass(1000);
  player->tap("leave_weekly");
  pass(60'000);
  EXPECT_EQ(left, 2);
}

}  // namespace
