#include "host/DailyBonus.h"
#include "host/Host.h"
#include "host/Tuning.h"
#include "tests/support/Support.h"
#include "tests/support/TestHome.h"

using namespace host;

namespace {

// What happens to whoever comes again and again.
class HomeTest : public Clocked {
 protected:
  // The bonus that waits for her, or nothing.
  rt::Value come() {
    auto start = rt::map();
    host.world.arrive(ann, *start);
    rt::Value bonus;
    for (const rt::Value& news : (*start)["notifications"].list()->items) {
      if (news["type"].toInt() != 46) continue;
      EXPECT_TRUE(bonus.isEmpty());
      bonus = news;
    }
    return bonus;
  }
  void pass(int64_t days) { clock.setWall(clock.wall() + static_cast<double>(days * Calendar::DAY) * 1000); }

  TestHome home;
  Host host{Host::Options{.isAtHome = true}};
  Player& ann = host.players.add("Ann");
};

TEST_F(HomeTest, PaysForEachDayOnce) {
  for (int i = 0; i < 3; ++i) host.world.friends.link(ann, host.players.addBot("Bot" + std::to_string(i)));
  // The first day has none; the fourth, seventh and each award day of the next week bring more.
  const int64_t sums[] = {0, 1500, 1300, 1800, 1300, 1300, 3300, 1300, 3300};
  for (const int64_t sum : sums) {
    come();
    const int64_t before = ann.chips;
    const rt::Value news = come();  // a second start brings no second one
    ASSERT_EQ(news.isEmpty(), sum == 0);
    if (sum > 0) {
      EXPECT_EQ(news["data"]["changes"]["3"].toNumber(), static_cast<double>(sum));
      EXPECT_TRUE(host.world.announcements.apply(ann, news["id"].toText()));
    }
    EXPECT_EQ(ann.chips - before, sum);
    pass(1);
  }
  pass(3);  // a day was missed
  EXPECT_EQ(come()["data"]["changes"]["3"].toNumber(), 1300);
}

TEST_F(HomeTest, SharesTipsAmongThoseWhoBidMost) {
  Room& room = *host.world.rooms.front();
  const auto& croupiers = host.world.croupiers.of(room);
  ASSERT_EQ(croupiers.size(), 3u);
  EXPECT_EQ(croupiers.front().bid, tuning::OPPONENTS_BIDS.front());
  EXPECT_EQ(host.world.croupiers.bid(ann, room, ann.respects + 1), "not_enough_respects");
  EXPECT_EQ(host.world.croupiers.bid(ann, room, 4), "");
  EXPECT_EQ(ann.respects, tuning::START.respects - 4);
  EXPECT_EQ(croupiers[1].player, &ann);
  const int64_t chips = ann.chips;
  Player& bob = host.players.add("Bob");
  EXPECT_TRUE(host.world.croupiers.tip(bob, room, 1000));
  EXPECT_FALSE(host.world.croupiers.tip(bob, room, bob.chips + 1));
  EXPECT_EQ(bob.chips, tuning::START.chips - 1000);
  EXPECT_EQ(ann.chips, chips + 300);
  clock.setWall(clock.wall() + 3 * 3600 * 1000.0);
  EXPECT_EQ(host.world.croupiers.of(room).size(), 2u);
  EXPECT_EQ(croupiers[1].bid, 1);
}

}  // namespace
