#include "host/Host.h"
#include "host/Offers.h"
#include "host/Tuning.h"
#include "tests/support/Support.h"
#include "tests/support/TestHome.h"

using namespace host;

namespace {

constexpr int64_t HOUR = 3600;

class PromotionsTest : public Clocked {
 protected:
  // The host sleeps until then.
  void open(int64_t at, bool isAtHome = true) {
    host.reset();
    clock.setWall(static_cast<double>(monday_ + at) * 1000);
    host.emplace(Host::Options{.file = file_, .isAtHome = isAtHome});
    Player* known = host->players.withName("Ann");
    ann = known ? known : &host->players.add("Ann");
  }
  std::string running() {
    auto start = rt::map();
    host->world.arrive(*ann, *start);
    std::string names;
    const rt::Ref<rt::List> actions((*start)["_sys"]["actions"].list());
    for (const rt::Value& action : actions->items) names += action["ident"].toText() + " ";
    return names;
  }

  std::optional<Host> host;
  Player* ann = nullptr;

 private:
  const int64_t monday_ = Calendar::thisWeek() + Calendar::WEEK;
  TestHome home_;
  std::string file_ = rt::File::storage().resolve("players.sqlite").path();
};

}  // namespace

TEST_F(PromotionsTest, MoneyBringsMoreOnAPlayersFirstDayAndAtWeekends) {
  constexpr int64_t FRIDAY = Calendar::FRIDAY * Calendar::DAY;
  struct Case {
    int64_t at;
    int64_t hasPaid;
    const char* running;
    double first;
    double weekend;
  };
  open(FRIDAY - 10 * HOUR);
  for (const Case& c :
       {Case{FRIDAY - 10 * HOUR, 0, "first_payment milestone_hand ", 2, 1},
        Case{FRIDAY - 10 * HOUR, 5, "milestone_hand ", 1, 1},
        Case{FRIDAY + 14 * HOUR - 1, 0, "first_payment milestone_hand ", 2, 1},
        Case{FRIDAY + 15 * HOUR - 1, 0, "milestone_hand ", 2, 1}, Case{FRIDAY + 15 * HOUR, 0, "milestone_hand ", 1, 1},
        Case{FRIDAY + 18 * HOUR - 1, 0, "milestone_hand ", 1, 1},
        Case{FRIDAY + 18 * HOUR, 5, "money milestone_hand ", 1, 2},
        Case{Calendar::WEEK - 1, 0, "money milestone_hand ", 1, 2},
        Case{Calendar::WEEK, 0, "milestone_hand ev_sitngo_nrounds ", 1, 1}}) {
    SCOPED_TRACE(c.at);
    open(c.at);
    ann->notesOf("offers").set("evening", 1);  // he has had it
    ann->setCount("cash_paid", c.hasPaid);
    std::string names = running();
    if (const size_t cards = names.find("scratchcard"); cards != names.npos) names.erase(cards);
    EXPECT_EQ(names, c.running);
    EXPECT_EQ(host->multiplier(*ann, "first_payment"), c.first);
    EXPECT_EQ(host->multiplier(*ann, "money"), c.weekend);
    EXPECT_EQ(host->multiplier(*ann, "another"), 1);
  }
}

TEST_F(PromotionsTest, HisClientHearsWhatBeginsAndEnds) {
  open(0, false);
  std::string heard;
  const auto session = host->visit(*ann, [&heard](const rt::Value& message) {
    if (message["name"].toText() != "social_action_border") return;
    heard += (message["started"].toBool() ? "+" : "-") + message["action"]["ident"].toText() + " ";
  });
  EXPECT_EQ(running(), "");
  host->world.calendar.start("money", 100);
  EXPECT_EQ(running(), "money ");
  EXPECT_EQ(host->multiplier(*ann, "money"), 2);
  offerEveningPack(host->world, *ann);
  for (const auto& hear : host->onPurchase) hear(*ann, 5);
  EXPECT_EQ(running(), "");
  loop.advance(100000);
  EXPECT_EQ(heard, "+money -money -money ");
  EXPECT_EQ(host->multiplier(*ann, "money"), 2) << "he may be paying yet";
  loop.advance(HOUR * 1000);
  EXPECT_EQ(host->multiplier(*ann, "money"), 1);
}

// While somebody plays, each round number falls on him once.
TEST_F(PromotionsTest, RoundHandsFallOnWhoeverPlays) {
  open(1000);
  Milestones& hands = host->world.milestones;
  std::vector<int64_t> round;
  int64_t last = hands.number();
  for (int i = 0; i < 200; ++i) {
    loop.advance(20000 + i * 317 % 40000);
    const int64_t number = hands.number();
    EXPECT_GT(number, last);
    last = number;
    if (number % tuning::MILESTONE == 0) round.push_back(number);
  }
  ASSERT_EQ(static_cast<int64_t>(round.size()), last / tuning::MILESTONE);
  loop.advance(HOUR * 1000);
  EXPECT_NE(hands.number() % tuning::MILESTONE, 0) << "nobody was here when its turn came";
}

TEST_F(PromotionsTest, AMilestoneIsPaidWhenItsAnnouncementIsTaken) {
  struct Case {
    int64_t number;
    int64_t won;
    int64_t reward;
  };
  open(0);
  const int64_t before = ann->chips;
  int64_t sum = 0;
  Table& table = *host->world.room(host->world.roomFor(*ann).id)->table("11-0");
  for (const Case& c : {Case{501, 300, 0}, Case{500, 0, 200}, Case{1000, 300, 500}, Case{1500, 50000, 10200},
                        Case{200000, 300, 50500}, Case{200000, 0, 200}}) {
    SCOPED_TRACE(c.number);
    const auto end = host->world.milestones.finish(
        {.table = table, .number = 1, .shares = {{.player = *ann, .change = c.won - 100, .won = c.won}}}, c.number);
    EXPECT_EQ(rt::fromValue<int64_t>((*end)["rewards"][ann->id]["chips"]), c.reward);
    const auto waiting = host->world.announcements.of(*ann);
    for (const rt::Value& news : waiting->items) {
      if (news["type"].toInt() == 22) host->world.announcements.apply(*ann, news["id"].toText());
    }
    EXPECT_EQ(ann->chips, before + (sum += c.reward));
  }
  EXPECT_EQ((*host->world.milestones.state())["game_idx"].toNumber(), 200000);
  open(Calendar::WEEK);
  EXPECT_EQ((*host->world.milestones.state())["game_idx"].toNumber(), 0);
}
