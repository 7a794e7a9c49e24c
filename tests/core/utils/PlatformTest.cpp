#include "core/utils/Platform.h"

#include "tests/core/CoreTest.h"

using namespace core;

namespace {

class PlatformTest : public CoreTest {};

TEST_F(PlatformTest, DetectsTheDeviceFromTheRuntimesDescription) {
  struct {
    Platform::Runtime runtime;
    std::string ident;  // type, platform, then m for mobile, e for an emulation
    int osVersion = 0;
  } cases[] = {
      {{"Device", "Windows 10", "Maker"}, "desktop win "},
      {{"Device", "Windows Mobile 6", "Maker"}, "desktop winmobile m"},
      {{"Device", "Windows 10", Platform::EMULATOR}, "desktop winmobile me"},
      {{"Device", "iPhone OS 7.1 iPad2,1", "Maker"}, "desktop ios m", 7},
      {{"Device", "iPhone", "Maker"}, "desktop ios m"},
      {{"Device", "Mac OS 10.9", "Maker"}, "desktop darwin "},
      {{"Device", "MacOS", Platform::EMULATOR}, "desktop darwin me"},
      {{"Device", "Linux 3.4", "Android Linux"}, "desktop android m"},
      {{"Device", "Linux 6.1", "Maker"}, "desktop linux "},
      {{"Device", "Plan 9", ""}, "desktop unknown "},
      {{"StandAlone", "Windows 10", ""}, "desktop  "},
      {{"PlugIn", "Windows 10", ""}, "web  "},
  };
  for (auto& [runtime, ident, osVersion] : cases) {
    Platform::Flags flags = Platform::detect(runtime);
    EXPECT_EQ(flags.type + " " + flags.platform + " " + (flags.mobile ? "m" : "") + (flags.emulation ? "e" : ""),
              ident);
    EXPECT_EQ(flags.osVersion, osVersion);
    EXPECT_EQ(flags.platformDependent, runtime.kind == "Device");
  }
  EXPECT_EQ(Platform::detect({.version = "LNX 32,0,0,100"}).fpVersion, "32.0");
  EXPECT_EQ(Platform::detect({.version = "32"}).fpVersion, "");
}

TEST_F(PlatformTest, DecodesLaunchParameters) {
  EXPECT_TRUE(Platform::setFlashVariables(rt::map({{"a.b", 1}, {"a.c", 2}})));
  EXPECT_EQ(Platform::extparams()["a"]["c"].toInt(), 2);
  EXPECT_FALSE(Platform::setFlashVariables(rt::map({{"a", 1}, {"a.c", 2}})));
  EXPECT_EQ(Platform::extparams().size(), 0u);
  EXPECT_TRUE(isLogged("the launch parameters can't be decoded"));
}

}  // namespace
