#pragma once

#include <cstdint>
#include <span>
#include <vector>

// One reader and writer for each library. They run on any thread, so they touch no counted objects. What is wrong with
// a file is thrown as std::runtime_error.
namespace rt::codec {

struct Pixels {
  int width = 0;
  int height = 0;
  std::vector<uint32_t> colors;  // 0xAARRGGBB, not multiplied by alpha

  // Throws when a picture of that size is refused.
  void allocate(int64_t newWidth, int64_t newHeight);
};

Pixels readPng(std::span<const uint8_t> file);
Pixels readJpeg(std::span<const uint8_t> file);
Pixels readGif(std::span<const uint8_t> file);

std::vector<uint8_t> writePng(int width, int height, const uint32_t* colors);
std::vector<uint8_t> writeJpeg(int width, int height, const uint32_t* colors, int quality);

}  // namespace rt::codec
