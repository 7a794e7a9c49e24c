#include "runtime/gpu/GpuDevice.h"

#include <stdexcept>

namespace rt {

GpuHandle::GpuHandle(GpuDevice& device, Kind kind, uint32_t name, int64_t bytes)
    : device_(&device), bytes_(bytes), name_(name), kind_(kind) {
  device.memory_ += bytes;
  ++device.handles_;
}

void GpuHandle::dispose() noexcept {
  if (disposed_) return;
  disposed_ = true;
  device_->memory_ -= bytes_;
  --device_->handles_;
  if (!device_->isDisposed()) device_->free(kind_, name_);
}

bool GpuHandle::isAlive() const noexcept { return !disposed_ && !device_->isDisposed(); }

GpuTexture::GpuTexture(GpuDevice& device, uint32_t name, int width, int height, TextureFormat format)
    : GpuHandle(device, Kind::Texture, name, static_cast<int64_t>(dataSize(width, height, format))),
      width_(width),
      height_(height),
      format_(format) {}

size_t GpuTexture::dataSize(int width, int height, TextureFormat format) noexcept {
  auto w = static_cast<size_t>(width);
  auto h = static_cast<size_t>(height);
  if (format == TextureFormat::Bgra) return w * h * 4;
  return (w + 3) / 4 * ((h + 3) / 4) * (format == TextureFormat::Dxt1 ? 8 : 16);
}

void GpuDevice::checkTexture(int width, int height) const {
  if (disposed_) throw std::runtime_error("Texture asked of a lost context");
  if (width < 1 || height < 1 || width > maxTextureSize() || height > maxTextureSize()) {
    throw std::runtime_error("No texture of " + std::to_string(width) + "x" + std::to_string(height));
  }
}

void GpuDevice::dispose() noexcept {
  if (disposed_) return;
  close();
  disposed_ = true;
  driverInfo_ = DISPOSED;
}

}  // namespace rt
