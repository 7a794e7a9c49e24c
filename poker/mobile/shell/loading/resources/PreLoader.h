#pragma once

#include <functional>
#include <string>
#include <vector>

#include "runtime/gpu/GpuLayer.h"
#include "runtime/stage/Stage.h"

namespace poker {

class LoadAssetsLoader;
class LoaderAssets;

// The first work of the program: makes the root of the GPU user interface and, meanwhile, reads the pictures of the
// load screens. It hands them over once both are ready.
class PreLoader : public rt::EventDispatcher {
  RT_CLASS(PreLoader, rt::EventDispatcher)
 public:
  struct Sizes {
    int logicalWidth = 0;  // of the stage that the user interface is laid out on
    int logicalHeight = 0;
    int width = 0;  // of the screen
    int height = 0;
  };
  using Done = std::function<void(const rt::Ref<LoaderAssets>& assets)>;

  // The providers are all that the device offers.
  PreLoader(rt::Ref<rt::Stage> stage, rt::Ref<rt::GpuLayer> layer, const Sizes& sizes,
            std::vector<std::string> providers, Done done);
  ~PreLoader() override;

  void destroy();  // the program ends before it is done

 private:
  void assemble() override;
  void onInitialized();
  void onPicturesLoaded();
  void complete();

  rt::Ref<rt::Stage> stage_;
  rt::Ref<rt::GpuLayer> layer_;
  Sizes sizes_;
  std::vector<std::string> providers_;
  Done done_;
  rt::Ref<LoadAssetsLoader> pictures_;
  rt::Ref<LoaderAssets> assets_;
  bool isRootReady_ = false;
  int64_t startTime_ = 0;
  rt::Ref<PreLoader> self_;  // until both are ready
};

}  // namespace poker
