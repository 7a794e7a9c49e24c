#include "host/Announcements.h"
#include "host/World.h"
#include "poker/data/UniverseData.h"
#include "poker/data/notification/NotificationCollectionData.h"
#include "poker/data/notification/NotificationDataType.h"
#include "runtime/Json.h"
#include "tests/app/Phone.h"

using namespace poker;

namespace {

class WeeklyTournamentTest : public PhoneTest {
 protected:
  void announce(const char* result) {
    host.world.announcements.tell(
        me(), {.type = NotificationDataType::NOTIFICATION_WK_RESULT, .data = rt::readJson(result).value});
    pass(1500);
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

}  // namespace
