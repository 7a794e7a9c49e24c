#include "core/data/Levels.h"
#include "poker/data/notification/NotificationCollectionData.h"
#include "poker/data/user/PokerUser.h"
#include "tests/poker/core/ServiceHostTest.h"

namespace {

using namespace poker;

TEST_F(ServiceHostTest, AnnouncesEachNewLevel) {
  enterFirstRoom();
  std::string announced;
  for (const int32_t experience : {0, core::Levels::beginOf(2) - 1, core::Levels::beginOf(2),
                                   core::Levels::beginOf(2) + 1, core::Levels::beginOf(5)}) {
    service->me()->setExperience(static_cast<uint32_t>(experience));
    const auto news = universe().notifications()->getFirstNotificationByType(NotificationDataType::LOCAL_LEVELUP);
    if (!news) continue;
    announced += std::to_string(static_cast<int>(news->value())) + " ";
    universe().notifications()->removeNotificationByID(news->id());
  }
  EXPECT_EQ(announced, "2 5 ");
}

}  // namespace
