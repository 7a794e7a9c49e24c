#include "core/social/xclient/SocialXClient.h"

#include "core/social/base/EnvType.h"
#include "runtime/Json.h"
#include "tests/core/social/SocialTest.h"

using namespace social;

namespace {

class GameClient : public SocialClient {
  RT_CLASS(GameClient, SocialClient)
};

class SocialXClientTest : public SocialTest {};

TEST_F(SocialXClientTest, SignsInAsThePlayer) {
  auto client = rt::make<SocialXClient>("Game");
  EXPECT_THROW(client->open(), std::logic_error);
  signIn();
  ears->on(&Social(), {SNS::SYS_XCLIENT_MAIN_CREATED});
  host.game.onAuthorize = [this](host::Session& session) {
    host::Admission admission = host.game.admit(session);
    admission.answer["client"].map()->set("env", "IOS");
    return admission;
  };
  auto params = rt::make<core::XParams>();
  params->clientClass = &GameClient::classOf();
  auto other = rt::make<SocialXClient>("Game", params);
  SocialXClient::globalParams().connectExtra->set("promo", "x");
  for (auto& opened : {other, client}) {
    opened->open();
    ASSERT_TRUE(loop.until([&] { return opened->established(); }));
    const host::Session& session = *host.game.sessions().back();
    EXPECT_EQ(session.credential, player.credential);
    const std::pair<const char*, const char*> extra[] = {
        {"environment", "Android"}, {"env", "Android"}, {"subenv", "Lumzo"}, {"version", "2.3.1"}, {"promo", "x"}};
    for (auto& [name, value] : extra) EXPECT_EQ(session.extra[name].toText(), value) << name;
    auto* record = dynamic_cast<SocialClient*>(opened->client().get());
    ASSERT_TRUE(record);
    EXPECT_EQ(record->user->id(), player.id);
    EXPECT_TRUE(record->isMobile() && !record->isCanvas());
    EXPECT_EQ(record->classInfo().name(), opened == other ? "GameClient" : "SocialClient");
  }
  EXPECT_EQ(ears->heard.size(), 1u);
  client->destroy();
  other->destroy();
}

TEST(SocialRecordsTest, AreReadFromServerData) {
  struct Client {
    const char* environment;
    bool isStandalone;
    bool isCanvas;
  };
  for (Client known : {Client{"", false, true}, Client{EnvType::CANVAS, false, true},
                       Client{EnvType::EXT_CANVAS, false, false}, Client{EnvType::AMAZON, true, false}}) {
    auto client = rt::make<SocialClient>(rt::map({{"id", "c"}, {"env", known.environment}}));
    EXPECT_EQ(client->isStandalone(), known.isStandalone);
    EXPECT_EQ(client->isCanvas(), known.isCanvas);
    EXPECT_FALSE(client->user);
  }
  auto nowhere = rt::make<SocialXClientRecoveryData>(rt::map({{"room", "r"}}));
  EXPECT_TRUE(nowhere->backendID.empty() && !nowhere->extra);
  EXPECT_EQ(nowhere->export_()->size(), 1u);

  auto app = rt::make<SocialApplication>(
      rt::readJson(R"({"id":"7","name":"Poker","IOS":{"id":"42"},"Android":{"id":"com.poker"}})").value);
  EXPECT_EQ(app->appStoreLink("pl"), "https://apps.apple.com/pl/app/Poker/id42");
  EXPECT_EQ(app->googlePlayLink(), "https://play.google.com/store/apps/details?id=com.poker");
  app->setData(rt::map());
  EXPECT_EQ(app->appStoreLink() + app->googlePlayLink(), "");
}

}  // namespace
