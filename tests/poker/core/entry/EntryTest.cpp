#include "poker/data/table/TablePrototypeData.h"
#include "tests/poker/core/ServiceHostTest.h"

namespace {

using namespace poker;

TEST_F(ServiceHostTest, BringsTheGuestFromTheLoginToATableOfHisStakes) {
  enterFirstRoom();
  EXPECT_EQ(universe().location()->roomID(), service->rooms()->connectedRoom()->id());
  double blind = service->tables()->calculateBestBlind();
  play(blind);
  ASSERT_TRUE(eventually([&] { return service->game()->opened(); }));
  EXPECT_EQ(service->table()->proto()->smallBlind(), blind);
  EXPECT_EQ(universe().location()->chase()->result(), ChaseResultType::SUCCESS);

  auto count = [this](const std::string& path) {
    return std::ranges::count_if(host.web.paths, [&](const std::string& one) { return one.starts_with(path); });
  };
  for (const char* path : {"/social/start", "/social/clientstorage/get", "/rooms/find_table"}) EXPECT_EQ(count(path), 1) << path;
}

}  // namespace
