#include "runtime/picture/Picture.h"

#include <algorithm>
#include <memory>
#include <stdexcept>

#include "runtime/Loop.h"
#include "runtime/picture/Codecs.h"

namespace rt {

namespace {

codec::Pixels read(std::span<const uint8_t> file) {
  const auto startsWith = [&](std::string_view magic) {
    return file.size() >= magic.size() && std::equal(magic.begin(), magic.end(), file.begin(),
                                                     [](char a, uint8_t b) { return static_cast<uint8_t>(a) == b; });
  };
  if (startsWith("\x89PNG")) return codec::readPng(file);
  if (startsWith("\xFF\xD8\xFF")) return codec::readJpeg(file);
  if (startsWith("GIF8")) return codec::readGif(file);
  throw std::runtime_error("The file is no PNG, JPEG or GIF picture");
}

Ref<Bitmap> bitmapOf(codec::Pixels pixels) {
  return make<Bitmap>(pixels.width, pixels.height, std::move(pixels.colors));
}

}  // namespace

void codec::Pixels::allocate(int64_t newWidth, int64_t newHeight) {
  if (newWidth < 1 || newHeight < 1) throw std::runtime_error("The picture is empty");
  if (std::max(newWidth, newHeight) > Picture::MAX_SIDE || newWidth * newHeight > Picture::MAX_PIXELS) {
    throw std::runtime_error("The picture is too large: " + std::to_string(newWidth) + "x" + std::to_string(newHeight));
  }
  width = static_cast<int>(newWidth);
  height = static_cast<int>(newHeight);
  colors.resize(static_cast<size_t>(newWidth * newHeight));
}

Ref<Bitmap> Picture::decode(std::span<const uint8_t> file) { return bitmapOf(read(file)); }

void Picture::decodeLater(std::vector<uint8_t> file, Done done) {
  struct Job {
    std::vector<uint8_t> file;
    codec::Pixels pixels;
    std::string error;
  };
  auto job = std::make_shared<Job>(Job{.file = std::move(file), .pixels = {}, .error = {}});
  Loop::get().background(
      [job] {
        try {
          job->pixels = read(job->file);
        } catch (const std::exception& error) {
          job->error = error.what();
        }
      },
      [job, done = std::move(done)] {
        done(job->error.empty() ? bitmapOf(std::move(job->pixels)) : nullptr, job->error);
      });
}

std::vector<uint8_t> Picture::encodePng(const Bitmap& picture) {
  return codec::writePng(picture.width(), picture.height(), picture.pixels.data());
}

std::vector<uint8_t> Picture::encodeJpeg(const Bitmap& picture, int quality) {
  return codec::writeJpeg(picture.width(), picture.height(), picture.pixels.data(), std::clamp(quality, 0, 100));
}

}  // namespace rt
