#pragma once

#include <functional>
#include <span>
#include <string>

#include "runtime/Bitmap.h"
#include "runtime/gpu/GpuDevice.h"
#include "ui/core/AtlasTexture.h"

namespace ui {

// Uploads pictures to the GPU. Without a valid context nothing happens but a line in the log, and no completion runs:
// whoever loads textures does so again when the context is back. What the GPU refuses is logged and thrown.
class BitmapDataTexture {
 public:
  using Completed = std::function<void(const rt::Ref<rt::GpuTexture>&)>;

  // The smallest power of two that isn't below the value.
  static int nextSizeOf2(int value);

  // Uploads the picture, multiplied by its alpha, into a texture whose sides are powers of two. The completion runs
  // before the call returns.
  static rt::Ref<rt::GpuTexture> createNative(const rt::Bitmap& picture, const Completed& completed = {});
  // Uploads a compressed texture (`runtime/gpu/TextureFile.h`); the completion runs in a later turn.
  static void createNativeCompressed(std::span<const uint8_t> file, const std::string& name, Completed completed = {});
  // Puts another picture into a texture, at its top left; throws when that fails.
  static void upload(rt::GpuTexture& texture, const rt::Bitmap& picture);
};

}  // namespace ui
