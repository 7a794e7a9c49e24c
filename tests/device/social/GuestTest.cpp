#include "device/social/mobile_device/MobileDeviceExternalProvider.h"
#include "tests/device/DeviceTest.h"

using namespace device;

TEST_F(DeviceTest, AGuestIsTheSamePlayerOnTheNextRun) {
  auto play = [&] {
    launch();
    EXPECT_EQ(login(rt::make<MobileDeviceExternalProvider>()), "saa.authComplete saa.startComplete");
    std::string user = core::ApplicationInitializer::user()->id;
    ZirizuVizApplication::destroy(false);
    beginRun();
    return user;
  };
  std::string first = play();
  EXPECT_EQ(first, "u1");
  EXPECT_EQ(play(), first);
}
