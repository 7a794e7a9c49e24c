#include "poker/mobile/shell/Providers.h"

#include "core/utils/ArrayUtils.h"
#include "poker/mobile/isLumzo.h"
#include "tests/device/DeviceTest.h"

namespace poker {

class ProvidersTest : public DeviceTest {
 protected:
  ~ProvidersTest() override { isLumzo = true; }
};

TEST_F(ProvidersTest, DependOnEditionAndDevice) {
  const struct {
    bool isMessenger;
    const char* profile;
    const char* names;
  } cases[] = {{true, "ios", "Lumzo,MobileDevice"},
               {true, "android", "Lumzo"},
               {false, "ios", "MobileDevice,Odnoklassniki,Vkontakte,MyWorld,Facebook"},
               {false, "android", "MobileDevice,GooglePlus,Odnoklassniki,Vkontakte,MyWorld,Facebook"},
               {false, "amazon", "MobileDevice,AmazonGames,Odnoklassniki,Vkontakte,MyWorld,Facebook"}};
  for (const auto& [isMessenger, profile, names] : cases) {
    device::Profile::use(profile);
    isLumzo = isMessenger;
    EXPECT_EQ(core::ArrayUtils::join(Providers::DEFAULT_PROVIDERS()), names) << profile;
    for (const std::string& name : Providers::DEFAULT_PROVIDERS()) EXPECT_TRUE(Providers::getProviderByName(name));
  }
  EXPECT_THROW(Providers::getProviderByName("Pigeon"), std::invalid_argument);
}

TEST_F(ProvidersTest, RussianNetworksDependOnTheLanguage) {
  EXPECT_FALSE(Providers::fromSNG({"en_US", "de_DE"}));
  EXPECT_TRUE(Providers::fromSNG({"en_US", "en_KZ"}));
  EXPECT_TRUE(Providers::fromSNG({"ru"}));
}

}  // namespace poker
