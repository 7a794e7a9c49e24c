#pragma once

#include <functional>
#include <memory>
#include <string>
#include <string_view>
#include <vector>

#include "runtime/Event.h"
#include "runtime/gpu/GpuLayer.h"

namespace rt {
class Stage;
class TextField;
}  // namespace rt

namespace ui {

class AccelerometerManager;
class AnimationManager;
class AssetManager;
class FPS;
class LayerManager;
class LayoutManager;
class Renderer;
class Scene;
class SoundManager;
class ThemeManager;
class TouchManager;
class ZeltoTextFormat;
struct NativeTextFormat;

class ZeltoUIEvent : public rt::Event {
  RT_CLASS(ZeltoUIEvent, Event)
 public:
  static constexpr const char* INITIALIZED = "initialized";           // the first GPU context is ready
  static constexpr const char* LOST_CONTEXT = "lostContext";          // a new context took the place of a lost one
  static constexpr const char* UNLOAD_TEXTURES = "unloadTextures";    // the atlas textures were released
  static constexpr const char* RESTORE_TEXTURES = "restoreTextures";  // load them again

  using Event::Event;
};

// The one root of the GPU user interface: owns the GPU context and all managers and runs the frame.
//
//   ZeltoUI::instance = rt::make<ZeltoUI>(log);
//   ZeltoUI::instance->init(window->stage(), window->gpuLayer(), 960, 640, 960, 640);
//
// A frame validates the layout, draws the tree, presents, and resets the object pools. Where nothing can have changed,
// the former frame stays, and none comes until somebody wants one: marked nodes do by themselves. Frames come 60 times
// a second after `boost`, and once a second after a lost context, so every visible change must call `boost`. Every
// holder of GPU resources makes them anew when it hears `LOST_CONTEXT`.
class ZeltoUI : public rt::EventDispatcher {
  RT_CLASS(ZeltoUI, EventDispatcher)
 public:
  static inline rt::Ref<ZeltoUI> instance;  // set by whoever makes the root, before `init`

  static constexpr unsigned ACTIVE_FRAMERATE = 60;
  static constexpr unsigned INACTIVE_FRAMERATE = 1;

  explicit ZeltoUI(std::function<void(const std::string&)> log = {});
  ~ZeltoUI() override;

  // The stage is what the tree is laid out on, the screen the pixels that it is stretched to. `dpi` must be set.
  void init(const rt::Ref<rt::Stage>& stage, const rt::Ref<rt::GpuLayer>& layer, int stageWidth, int stageHeight,
            int screenWidth, int screenHeight);

  // ---- Managers. Those of the second line, the renderer and the context exist after `init`.

  AssetManager* assetManager() const { return assetManager_.get(); }
  SoundManager* soundManager() const { return soundManager_.get(); }
  LayerManager* layerManager() const { return layerManager_.get(); }
  LayoutManager* layoutManager() const { return layoutManager_.get(); }
  ThemeManager* themeManager() const { return themeManager_.get(); }
  AnimationManager* animationManager() const { return animationManager_.get(); }

  Scene* scene() const { return scene_.get(); }
  TouchManager* touchManager() const { return touchManager_.get(); }
  AccelerometerManager* accelerometerManager() const { return accelerometerManager_.get(); }
  // What quads go to: the main renderer, or the one that captures at the moment.
  Renderer* renderer() const { return renderer_; }
  const rt::Ref<rt::GpuDevice>& context3D() const { return context_; }

  // ---- Sizes, in pixels unless they say otherwise

  int stageWidth() const { return stageWidth_; }
  int stageHeight() const { return stageHeight_; }
  int stageWidthDp() const { return stageWidthDp_; }
  int stageHeightDp() const { return stageHeightDp_; }
  int screenWidth() const { return screenWidth_; }
  int screenHeight() const { return screenHeight_; }

  // ---- Drawing

  // Whether frames are drawn; the GPU layer shows exactly then.
  bool needRender() const { return needRender_; }
  void setNeedRender(bool value);
  void boost();
  void unboost();
  // The next frame is drawn also where no node is marked: for what moves by itself and for what the GPU draws from.
  static void wake();
  int fps() const;
  // The milliseconds by which frames are told. After 24 days they turn negative, and go on.
  static int time();
  static int between(int from, int to) {
    return static_cast<int>(static_cast<uint32_t>(to) - static_cast<uint32_t>(from));
  }

  // ---- The GPU context

  bool contextValid() const;
  bool isContextDisposed() const;
  void testLostContext();  // has everybody rebuild what they hold, without a loss
  void unloadTextures();
  void restoreTextures();

  // Asks for a context of the first of these levels that is there; a software one is taken at the last level only.
  static void requestContext3D(const rt::Ref<rt::GpuLayer>& layer, rt::RenderMode mode,
                               std::vector<rt::GpuLevel> profile = {});

  // ---- The 2D stage above the GPU layer, where the platform's text fields stand

  rt::Ref<rt::Stage> nativeStage;  // from `init` on
  // How text fields show a format; the app's theme sets it.
  NativeTextFormat (*textFormatFactory)(const ZeltoTextFormat& format);

  void addTextField(const rt::Ref<rt::TextField>& field);
  void removeTextField(const rt::Ref<rt::TextField>& field);  // throws where it isn't there
  void disposeTextFields();
  void setFocus(rt::TextField* field);
  void clearFocus();

  void log(const std::string& text) const;

 private:
  friend class RendererScope;

  void onCreateContext3D();
  void onContextError(rt::GpuErrorEvent& event);
  void onEnterFrame();
  void handler_background();
  void handler_foreground();

  std::function<void(const std::string&)> log_;
  rt::Ref<rt::GpuLayer> layer_;
  rt::Ref<rt::GpuDevice> context_;
  rt::Ref<Renderer> mainRenderer_;
  Renderer* renderer_ = nullptr;
  rt::Ref<FPS> frameCounter_;
  rt::Ref<LayoutManager> layoutManager_;
  rt::Ref<ThemeManager> themeManager_;
  rt::Ref<AssetManager> assetManager_;
  rt::Ref<SoundManager> soundManager_;
  rt::Ref<AnimationManager> animationManager_;
  std::unique_ptr<LayerManager> layerManager_;
  rt::Ref<TouchManager> touchManager_;
  rt::Ref<AccelerometerManager> accelerometerManager_;
  rt::Ref<Scene> scene_;
  std::vector<rt::Ref<rt::TextField>> textFields_;
  int stageWidth_ = 0;
  int stageHeight_ = 0;
  int stageWidthDp_ = 0;
  int stageHeightDp_ = 0;
  int screenWidth_ = 0;
  int screenHeight_ = 0;
  static inline bool isAwake_ = true;
  bool needRender_ = false;
  bool wantedBefore_ = false;  // `needRender` when the application last went to the background
};

// Has quads go to another renderer until it goes out of scope.
class RendererScope {
 public:
  explicit RendererScope(Renderer& renderer);
  ~RendererScope();
  RendererScope(const RendererScope&) = delete;
  RendererScope& operator=(const RendererScope&) = delete;

 private:
  Renderer* former_;
};

}  // namespace ui
