#include "poker/core/social/Gifts.h"

#include "poker/core/promotion/StockUnitMoney.h"
#include "poker/core/promotion/StockUnitOkGifts.h"
#include "poker/data/gift/GiftCollectionData.h"
#include "poker/data/gift/GiftPrototypeCollectionData.h"
#include "poker/data/gift/InventoryData.h"
#include "poker/data/gift/ShopData.h"
#include "poker/data/notification/NotificationCollectionData.h"
#include "poker/data/user/PokerUser.h"
#include "poker/data/user/UserCollectionData.h"
#include "poker/events/StockUnitEvent.h"
#include "tests/poker/core/ServiceHostTest.h"

namespace {

using namespace poker;

class PresentsTest : public ServiceHostTest {
 protected:
  PresentsTest() {
    enterFirstRoom();
    auto answer = universe().shop()->load();
    eventually([&] { return answer->success(); });
    host.game.isRecording = true;
    eve.coins = 1000;
  }

  Gifts& gifts() { return *service->getComponent<Gifts>(); }
  std::string idOf(const std::string& ident) {
    for (const auto& kind : universe().giftPrototypes()->getAll()) {
      if (kind->ident() == ident) return kind->id();
    }
    return {};
  }
  // Which server hears of it, and what it says.
  std::string present(const std::string& ident, const std::string& receiver, const std::string& type) {
    host.web.paths.clear();
    host.game.received.clear();
    auto answer = gifts().present({.receiverID = receiver, .prototypeID = idOf(ident), .type = type});
    std::string end;
    answer->completeFunction = [&end](Callback& reply) { end = reply.success() ? "given" : reply.error(); };
    eventually([&] { return !end.empty(); });
    const bool isOnWeb = std::ranges::count(host.web.paths, "/gift/present") > 0;
    const bool isAtTable = std::ranges::any_of(
        host.game.received, [](const std::string& frame) { return frame.find("user_gift_create") != frame.npos; });
    return std::string(isOnWeb ? "web " : "") + (isAtTable ? "game " : "") + end;
  }

  host::Player& eve = host.players.add("Eve");
};

TEST_F(PresentsTest, GoToTheServerThatBooksThem) {
  const rt::Ref<PokerUser> known = universe().people()->createUser(eve.user());
  EXPECT_EQ(present("coffee", eve.id, GiftAccessType::PUBLIC), "game given");
  EXPECT_EQ(present("coffee", player.id, GiftAccessType::PRIVATE), "game given");
  EXPECT_EQ(present("sunglasses", eve.id, GiftAccessType::PUBLIC), "web given");
  EXPECT_EQ(present("yacht", eve.id, GiftAccessType::PUBLIC), "web not_enough_coins");
  EXPECT_EQ(known->gifts()->getAll().size(), 2u);
}

TEST_F(PresentsTest, AreTakenFromWhatThePlayerHolds) {
  rt::Ref<GiftPrototypeData> rose = universe().giftPrototypes()->getByID(idOf("rose"));
  const auto held = [&] {
    rt::Ref<InventoryItemData> item = universe().god()->inventory()->getItemByPrototype(*rose);
    return item ? item->amount() : 0;
  };
  ASSERT_EQ(held(), 3);
  present("rose", eve.id, GiftAccessType::PUBLIC);
  EXPECT_EQ(held(), 2);
  present("rose", eve.id, GiftAccessType::PUBLIC);
  present("rose", eve.id, GiftAccessType::PUBLIC);
  EXPECT_EQ(held(), 0);
}

TEST_F(PresentsTest, ArriveWithTheirAnnouncementAndAreReportedOnce) {
  auto session = host.visit(eve, [](const rt::Value&) {});
  host.game.receive(*session, rt::map({{"name", "user_gift_create"}, {"gift", "coffee"}, {"to", player.id}}));
  GiftCollectionData& own = *universe().god()->gifts();
  ASSERT_TRUE(eventually([&] { return own.getAll().size() == 1; }));
  rt::Ref<GiftData> gift = own.getAll().front();
  EXPECT_TRUE(universe().notifications()->getFirstNotificationByType(NotificationDataType::NOTIFICATION_RECEIVE_GIFT));
  const auto reports = [&] {
    eventually([] { return true; });
    return std::ranges::count_if(host.game.received,
                                 [](const std::string& frame) { return frame.find("gift_abuse") != frame.npos; });
  };
  gifts().sendAbuse(*gift);
  gifts().sendAbuse(*gift);
  EXPECT_EQ(reports(), 1);
  EXPECT_FALSE(universe().notifications()->getFirstNotificationByType(NotificationDataType::NOTIFICATION_RECEIVE_GIFT));
  gifts().remove(gift->id());
  EXPECT_TRUE(eventually([&] { return own.getAll().empty(); }));
}

TEST_F(PresentsTest, HaveOtherPricesDuringAPromotion) {
  const auto tell = [this](const char* type, const rt::Ref<StockUnit>& unit) {
    StockUnitEvent event(type);
    event.stock = unit;
    host.web.paths.clear();
    service->dispatchEvent(event);
    eventually([] { return true; });
    eventually([] { return true; });
    return std::ranges::count(host.web.paths, "/gift/list");
  };
  const auto cheaper = rt::make<StockUnitOkGifts>();
  EXPECT_EQ(tell(StockUnitEvent::STARTED, cheaper), 1);
  EXPECT_EQ(tell(StockUnitEvent::STARTED, cheaper), 0);
  EXPECT_EQ(tell(StockUnitEvent::FINISHED, rt::make<StockUnitMoney>()), 0);
  EXPECT_EQ(tell(StockUnitEvent::FINISHED, cheaper), 1);
}

}  // namespace
