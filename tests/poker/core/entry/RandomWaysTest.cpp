#include <random>
#include <set>

#include "poker/data/room/RoomCollectionData.h"
#include "poker/data/table/GameData.h"
#include "poker/data/table/JumpStateCollectionData.h"
#include "tests/poker/core/ServiceHostTest.h"

namespace {

using namespace poker;

// The player goes anywhere while the host refuses, says nothing or drops him. When it behaves again, both agree on
// where he is, and nothing is under way any more.
class RandomWaysTest : public ServiceHostTest, public testing::WithParamInterface<uint32_t> {
 protected:
  // Some of the rooms lie on another server.
  RandomWaysTest() {
    host::GameHost& other = host.addServer("Game");
    for (size_t i = 1; i < host.world.rooms.size(); i += 2) host.world.rooms[i]->server = other.id;
  }
  void dropAll() {
    host.game.dropAll();
    host.more.front().dropAll();
  }
  void beSilent(bool isSilent) { host.game.isSilent = host.more.front().isSilent = isSilent; }
};

TEST_P(RandomWaysTest, AgreesWithTheHostAfterAnyWay) {
  enterFirstRoom();
  std::mt19937 random(GetParam());
  auto below = [&](size_t count) { return random() % count; };
  auto move = [&] {
    GodLocaionData& location = *universe().location();
    switch (below(5)) {
      case 0:
        return play(below(2) == 0 ? 5 : 25);
      case 1:
        return location.chase()->cancel();
      case 2:
        service->game()->closeGame();
        return;
      case 3:
        if (service->table()) service->table()->game()->jumpState()->current()->request_jump();
        return;
      default: {
        const auto& rooms = universe().rooms()->getAll();
        location.request_change(rooms[below(rooms.size())], "room_btn");
      }
    }
  };
  int atTables = 0;
  std::set<std::string> servers;
  for (int round = 0; round < 100; ++round) {
    for (size_t moves = 1 + below(4); moves > 0; --moves) {
      move();
      if (below(6) == 0) beSilent(true);
      if (below(6) == 0) dropAll();
      size_t turns = below(40);
      for (size_t turn = 0; turn < turns; ++turn) {
        loop.advance(50);
        loop.turn();
      }
    }
    // Lines lose nothing by themselves: what the host didn't take comes again on the next one.
    if (host.game.isSilent) dropAll();
    beSilent(false);
    for (int step = 0; step < 600; ++step) {
      loop.advance(200);
      loop.turn();
    }
    rt::Ref<host::Session> session = player.session.lock();
    bool isCalm = !universe().location()->chase()->inProgress() && service->rooms()->entered();
    ASSERT_TRUE(isCalm) << "round " << round << ", " << universe().location()->chase()->progress();
    ASSERT_TRUE(session && session->room) << "round " << round;
    atTables += session->table != nullptr;
    servers.insert(session->room->server);
    EXPECT_EQ(session->room->id, universe().location()->roomID()) << "round " << round;
    EXPECT_EQ(session->table ? session->table->id : "", universe().location()->tableID()) << "round " << round;
  }
  EXPECT_GT(atTables, 5);
  EXPECT_EQ(servers.size(), 2u);
}

INSTANTIATE_TEST_SUITE_P(Seeds, RandomWaysTest, testing::Range(1u, 9u));

}  // namespace
