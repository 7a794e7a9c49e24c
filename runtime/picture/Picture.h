#pragma once

#include <cstdint>
#include <functional>
#include <span>
#include <string>
#include <vector>

#include "runtime/Bitmap.h"

// Pictures as files: PNG, JPEG and GIF (its first frame), told by their content.
namespace rt {

struct Picture {
  // Larger ones are refused before anything is allocated for them.
  static constexpr int MAX_SIDE = 8192;
  static constexpr int64_t MAX_PIXELS = int64_t{32} << 20;

  // Throws std::runtime_error, whose text says what is wrong with the file.
  static Ref<Bitmap> decode(std::span<const uint8_t> file);

  // Decodes on another thread. `done` runs in a later turn, with the picture or with null and a reason.
  using Done = std::function<void(const Ref<Bitmap>& picture, const std::string& error)>;
  static void decodeLater(std::vector<uint8_t> file, Done done);
  // The middle square of a picture, scaled to that side on another thread: each pixel is the mean of the area that it
  // covers. Nobody may change the source meanwhile. An impossible side gives null.
  static void middleSquareLater(const Ref<Bitmap>& source, int side, Done done);

  static std::vector<uint8_t> encodePng(const Bitmap& picture);
  static std::vector<uint8_t> encodeJpeg(const Bitmap& picture, int quality);  // 0 to 100; alpha is left out
};

}  // namespace rt
