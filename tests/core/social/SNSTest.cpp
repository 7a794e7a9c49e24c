#include "core/social/SNS.h"

#include "core/social/base/Users.h"
#include "core/social/loader/ServerReply.h"
#include "tests/core/social/SocialTest.h"

using namespace social;

namespace {

class SNSTest : public SocialTest {
 protected:
  rt::Ref<Ears> ears = rt::make<Ears>();
};

TEST_F(SNSTest, IsAnInertObjectWithoutANetwork) {
  EXPECT_FALSE(Social().inited || Social().users || Social().payment);
  EXPECT_EQ(Social().myself->id() + Social().device->environment + Social().name(), "");
  Social().destroy();
  EXPECT_THROW(SNS::init([] {}), std::runtime_error);
}

TEST_F(SNSTest, TakesTheNetworkThatTheLoginNames) {
  signIn({{"social.sns_params.ref", "x"}, {"social.refdata", "P{\"p\":\"u9\"}"}});
  EXPECT_TRUE(Social().is("MobileDevice") && Social().inited);
  EXPECT_EQ(Social().myself->id(), player.id);
  EXPECT_EQ(Social().initialSNSParams["ref"].toText(), "x");
  EXPECT_TRUE(Social().initialInfo["sns_params"].isNothing());
  core::ApplicationInitializer::destroy();
  EXPECT_FALSE(Social().inited);

  init(startupInfo({{"social.provider", "Nobody"}}));
  try {
    SNS::init([] {});
    FAIL();
  } catch (const std::runtime_error& error) {
    EXPECT_STREQ(error.what(), "Sorry. Provider \"Nobody\" is not supported");
  }
}

}  // namespace
