#include "runtime/gpu/GpuLayer.h"

#include "runtime/Loop.h"

namespace rt {

std::string GpuErrorEvent::toString() const {
  return "[GpuErrorEvent type=\"" + type() + "\" text=\"" + text_ + "\" errorID=" + std::to_string(code_) + "]";
}

void GpuLayer::setVisible(bool value) {
  visible_ = value;
  Loop::get().wantFrame();
}

void GpuLayer::requestContext(RenderMode mode, GpuLevel level) {
  mode_ = mode;
  level_ = level;
  if (pending_) return;
  pending_ = true;
  Loop::get().defer([self = Ref<GpuLayer>(this)] { self->create(); });
}

void GpuLayer::loseContext() {
  if (!device_) return;
  device_->dispose();
  requestContext(mode_, level_);
}

void GpuLayer::create() {
  pending_ = false;
  try {
    device_ = maker_(mode_, level_);
  } catch (const std::exception& error) {
    dispatch<GpuErrorEvent>(GpuErrorEvent::ERROR, 0, error.what());
    return;
  }
  dispatch(CONTEXT_CREATED);
}

}  // namespace rt
