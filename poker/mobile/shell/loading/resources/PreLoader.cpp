#include "poker/mobile/shell/loading/resources/PreLoader.h"

#include "core/utils/Console.h"
#include "poker/mobile/shell/FpsLabel.h"
#include "poker/mobile/shell/Providers.h"
#include "poker/mobile/shell/loading/LoaderAssets.h"
#include "poker/mobile/shell/loading/PokerDensityDetector.h"
#include "poker/mobile/shell/loading/resources/LoadAssetsLoader.h"
#include "runtime/Loop.h"
#include "ui/controls/LockScreen.h"
#include "ui/controls/NotifyNavigator.h"
#include "ui/controls/PopupNavigator.h"
#include "ui/core/ZeltoUI.h"
#include "ui/scene/Scene.h"

namespace poker {

PreLoader::PreLoader(rt::Ref<rt::Stage> stage, rt::Ref<rt::GpuLayer> layer, const Sizes& sizes,
                     std::vector<std::string> providers, Done done)
    : stage_(std::move(stage)),
      layer_(std::move(layer)),
      sizes_(sizes),
      providers_(std::move(providers)),
      done_(std::move(done)) {}
PreLoader::~PreLoader() = default;

void PreLoader::assemble() {
  self_ = this;
  startTime_ = rt::Loop::get().now();
  std::erase_if(providers_, [](const std::string& provider) {
    return provider == Providers::MOBILE_DEVICE || provider == Providers::LUMZO;
  });

  ui::Scene::setOverlays<ui::PopupNavigator, ui::NotifyNavigator, ui::LockScreen>();
  ui::ZeltoUI::instance = rt::make<ui::ZeltoUI>([](const std::string& line) { core::log(line); });
  ui::ZeltoUI& root = *ui::ZeltoUI::instance;
  root.listen(ui::ZeltoUIEvent::INITIALIZED, this, &PreLoader::onInitialized);
  root.init(stage_, layer_, sizes_.logicalWidth, sizes_.logicalHeight, sizes_.width, sizes_.height);

  pictures_ = rt::make<LoadAssetsLoader>(dpiNative, providers_);
  pictures_->listen(rt::Event::COMPLETE, this, &PreLoader::onPicturesLoaded);
  pictures_->start();
}

void PreLoader::onInitialized() {
  isRootReady_ = true;
  complete();
}

void PreLoader::onPicturesLoaded() {
  assets_ = rt::make<LoaderAssets>(*pictures_, providers_);
  std::exchange(pictures_, nullptr)->destroy();
  FpsLabel::loaderAssetsTime = static_cast<int32_t>(rt::Loop::get().now() - startTime_);
  rt::after(1, this, &PreLoader::complete);
}

void PreLoader::destroy() {
  const rt::Ref<PreLoader> alive = std::exchange(self_, nullptr);
  if (!alive) return;
  done_ = nullptr;
  if (pictures_) pictures_->destroy();
}

void PreLoader::complete() {
  if (!isRootReady_ || !assets_ || !done_) return;
  const rt::Ref<PreLoader> alive = std::exchange(self_, nullptr);
  std::exchange(done_, nullptr)(assets_);
}

}  // namespace poker
