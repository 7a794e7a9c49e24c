#include "poker/core/account/BuyVipLoadedData.h"
#include "poker/core/account/LoadUserData.h"
#include "poker/core/account/TopChipsStatisticData.h"
#include "poker/core/account/UserUpdate_.h"
#include "poker/core/social/NeighboursLoadedData.h"
#include "poker/data/money/TutorialLessonAward.h"
#include "poker/data/room/CrupieData.h"
#include "tests/poker/core/ServiceHostTest.h"

namespace {

using namespace poker;

TEST_F(ServiceHostTest, ReadsRepliesIntoRecords) {
  enterFirstRoom();
  core::Bag bag;
  auto ask = [&]<class T>(const char* path, const std::string& reply, rt::Ref<T>& answer) {
    serve(path, reply);
    request<T>(bag, path, rt::map(), [&answer](const rt::Ref<T>& loaded) { answer = loaded; });
    ASSERT_TRUE(eventually([&] { return answer != nullptr; }));
  };
  rt::Ref<TopChipsStatisticData> chips;
  ask("/user/mychips", R"({"chips": 100, "chips_month": 20, "chips_week": 5})", chips);
  EXPECT_TRUE(chips->success());
  EXPECT_EQ(chips->totalChips, 100);
  EXPECT_EQ(chips->monthChips, 20);
  EXPECT_EQ(chips->weekChips, 5);
  chips = nullptr;
  ask("/user/mychips", R"({"result": "fail"})", chips);
  EXPECT_EQ(chips->error, "fail");
  EXPECT_FALSE(chips->success());
  chips = nullptr;
  ask("/user/mychips", R"({"chips": 100, "code": "too_late"})", chips);
  EXPECT_EQ(chips->error, "too_late");

  rt::Ref<BuyVipLoadedData> vip;
  ask("/vip/buy", R"({"status": "error", "code": "outdated_price", "prolongation": true})", vip);
  EXPECT_EQ(vip->error, "outdated_price");
  EXPECT_FALSE(vip->prolongation);

  rt::Ref<NeighboursLoadedData> people;
  ask("/user/neighbors", R"({"users": [{"id": "7", "name": "Bo"}, {"id": "8", "name": "Cy"}]})", people);
  ASSERT_EQ(people->neighbours.size(), 2u);
  EXPECT_EQ(people->neighbours[1]->id(), "8");
}

TEST_F(ServiceHostTest, LoadsAProfile) {
  enterFirstRoom();
  rt::Ref<LoadUserData> answer;
  auto done = [&](const rt::Ref<LoadUserData>& loaded) { answer = loaded; };
  host::Player& bob = host.players.add("Bob");
  service->userUpdate()->loadUser(bob.id, done);
  ASSERT_TRUE(eventually([&] { return answer != nullptr; }));
  ASSERT_TRUE(answer->user);
  EXPECT_EQ(answer->user->name(), "Bob");
  answer = nullptr;
  service->userUpdate()->loadUser("nobody", done);
  ASSERT_TRUE(eventually([&] { return answer != nullptr; }));
  EXPECT_FALSE(answer->success());
  EXPECT_FALSE(answer->user);
}

TEST(TutorialLessonAward, HasOneCurrency) {
  auto from = [](const rt::Value& award) { return TutorialLessonAward::from(award, 2); };
  EXPECT_EQ(from(rt::map({{"respects", 50}}))->currency, MoneyType::RESPECTS);
  EXPECT_EQ(from(rt::map({{"chips", 0}, {"coins", 10}}))->currency, MoneyType::COINS);
  EXPECT_EQ(from(rt::map({{"coins", 10}, {"chips", 7}}))->value, 7);
  EXPECT_FALSE(from(rt::map()));
}

struct Ear : rt::EventDispatcher {
  void on(rt::Event& event) { heard += event.type() + " "; }
  std::string heard;
};

TEST(CrupieData, ReportsOnlyChangedValues) {
  auto croupier = rt::make<CrupieData>();
  auto ear = rt::make<Ear>();
  for (auto type : {CrupieData::USER_CHANGED, CrupieData::RESPECTS_CHANGED, CrupieData::CHIPS_CHANGED}) {
    croupier->listen(type, ear.get(), &Ear::on);
  }
  croupier->setData(nullptr, rt::map({{"value", "x"}, {"gain", 5}}));
  croupier->setChips(5);
  EXPECT_EQ(croupier->respects(), 0);
  EXPECT_EQ(ear->heard, "crupieData.chips_changed ");
}

}  // namespace
