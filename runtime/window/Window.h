#pragma once

#include <memory>
#include <string>

#include "runtime/Bitmap.h"
#include "runtime/Loop.h"
#include "runtime/gpu/GlDevice.h"
#include "runtime/gpu/GpuLayer.h"
#include "runtime/stage/Stage.h"
#include "runtime/window/GlPlatform.h"

namespace rt {

// The program's window, or a headless stand-in that is never seen but can be photographed. It shows the GPU layer with
// the 2D stage on top, which works before there is a GPU context and while it is lost, and gives the stage its input.
//
// What changed is put together at the end of a frame.
class Window : public EventDispatcher {
  RT_CLASS(Window, EventDispatcher)
 public:
  explicit Window(std::unique_ptr<GlPlatform> platform) : platform_(std::move(platform)) {}
  ~Window() override;

  const Ref<GpuLayer>& gpuLayer() const { return layer_; }
  const Ref<Stage>& stage() const { return stage_; }
  int width() const { return platform_->width(); }  // pixels
  int height() const { return platform_->height(); }

  // What the window shows at this moment.
  Ref<Bitmap> capture();

 private:
  void assemble() override;
  Ref<GpuDevice> makeDevice();
  GlDevice& device();
  void update();
  void onExitFrame();
  void pumpInput();

  std::unique_ptr<GlPlatform> platform_;
  Ref<GlDevice> device_;
  Ref<GpuLayer> layer_;
  Ref<Stage> stage_;
  int input_ = -1;  // gets ready when there is input
  Loop::TimerId nextInput_ = 0;
  Rectangle unsent_;     // where the stage's picture isn't on the GPU yet
  bool changed_ = true;  // the window shows something older
  bool layerShown_ = false;
};

}  // namespace rt
