#include "poker/mobile/shell/loading/resources/PreLoader.h"

#include "poker/mobile/shell/Providers.h"
#include "poker/mobile/shell/loading/LoaderAssets.h"
#include "poker/mobile/shell/loading/PokerDensityDetector.h"
#include "runtime/gpu/RecordingDevice.h"
#include "tests/support/Support.h"
#include "ui/core/ZeltoUI.h"
#include "ui/core/dpi.h"

namespace poker {

class PreLoaderTest : public Clocked {};

TEST_F(PreLoaderTest, ProvidesThePicturesOnceTheGpuIsReady) {
  dpiNative = ui::dpi = 1;
  const auto layer =
      rt::make<rt::GpuLayer>([](rt::RenderMode, rt::GpuLevel) { return rt::make<rt::RecordingDevice>(); });
  std::vector<rt::Ref<LoaderAssets>> given;
  rt::make<PreLoader>(rt::make<rt::Stage>(480, 320), layer, PreLoader::Sizes{480, 320, 480, 320},
                      std::vector<std::string>{Providers::LUMZO, Providers::MOBILE_DEVICE, Providers::FACEBOOK},
                      [&](const rt::Ref<LoaderAssets>& assets) {
                        EXPECT_TRUE(ui::ZeltoUI::instance->contextValid());
                        given.push_back(assets);
                      });
  EXPECT_TRUE(loop.until([&] {
    loop.advance(10);
    return !given.empty();
  }));
  loop.advance(1000);
  ASSERT_EQ(given.size(), 1u);
  EXPECT_TRUE(given[0]->getBitmapData("Facebook_selected.png"));
  EXPECT_THROW(given[0]->getBitmapData("Lumzo.png"), std::runtime_error);
  ui::ZeltoUI::instance = nullptr;
  loop.advance(20);
}

}  // namespace poker
