#include "runtime/window/Window.h"

#include <limits>

#include "runtime/Loop.h"

namespace rt {

void Window::assemble() {
  layer_ = make<GpuLayer>([window = Weak<Window>(this)](RenderMode, GpuLevel) -> Ref<GpuDevice> {
    if (!window) throw std::runtime_error("The window is closed");
    return window->makeDevice();
  });
  Loop::get().frames().listen(Loop::EXIT_FRAME, this, &Window::onExitFrame, std::numeric_limits<int>::min());
}

Window::~Window() {
  if (device_) device_->dispose();
}

Ref<GpuDevice> Window::makeDevice() {
  if (device_) device_->dispose();
  platform_->renewContext();
  device_ = make<GlDevice>([window = Weak<Window>(this)] {
    if (window) window->changed_ = true;
  });
  overlayDirty_ = overlay_.pixels != nullptr;
  changed_ = true;
  return device_;
}

// While the UI has no context, the overlay gets one of its own.
GlDevice& Window::device() {
  if (!device_ || device_->isDisposed()) makeDevice();
  return *device_;
}

void Window::setOverlay(const Surface& surface) {
  overlay_ = surface;
  overlayDirty_ = surface.pixels != nullptr;
  changed_ = true;
}

// Brings the overlay's pixels to the GPU and tells whether the GPU layer belongs into the picture.
void Window::update() {
  GlDevice& present = device();
  if (overlayDirty_) present.setOverlay(overlay_);
  changed_ = changed_ || overlayDirty_;
  overlayDirty_ = false;
  bool shown = layer_->visible() && layer_->device() == &present;
  changed_ = changed_ || shown != layerShown_;
  layerShown_ = shown;
}

void Window::onExitFrame() {
  if (device_ && device_->isLost()) layer_->loseContext();
  update();
  if (!changed_) return;
  changed_ = false;
  device().compose(width(), height(), layerShown_, overlay_.pixels != nullptr);
  platform_->swap();
}

Ref<Bitmap> Window::capture() {
  update();
  return device().capture(width(), height(), layerShown_, overlay_.pixels != nullptr);
}

}  // namespace rt
