#include <gtest/gtest.h>

#include <algorithm>
#include <cstdlib>
#include <filesystem>
#include <fstream>
#include <iterator>

#include "runtime/picture/Picture.h"

// Every picture in `pictures` is a page of the gallery, PAGE@DENSITY.png, as it looked when somebody last checked it by
// eye. To take over what a page shows now, copy the picture that the failed test names.
namespace {

namespace fs = std::filesystem;

rt::Ref<rt::Bitmap> read(const fs::path& path) {
  std::ifstream file(path, std::ios::binary);
  const std::vector<uint8_t> bytes(std::istreambuf_iterator<char>(file), {});
  return bytes.empty() ? nullptr : rt::Picture::decode(bytes);
}

// What the gallery shows with these arguments; null when it fails.
rt::Ref<rt::Bitmap> shoot(const std::string& page, const std::string& shot) {
  const std::string command = std::string(GALLERY) + " --headless --page " + page + " --shot " + shot;
  return std::system(command.c_str()) == 0 ? read(shot) : nullptr;
}

// The largest difference of a channel, and in how many pixels drivers can't explain it by rounding.
struct Difference {
  int largest = 0;
  int pixels = 0;
};

Difference compare(const rt::Bitmap& a, const rt::Bitmap& b) {
  constexpr int ROUNDING = 2;
  Difference difference;
  for (size_t i = 0; i < a.pixels.size(); ++i) {
    int largest = 0;
    for (int shift = 0; shift < 24; shift += 8) {
      largest = std::max(largest, std::abs(static_cast<int>(a.pixels[i] >> shift & 255) -
                                           static_cast<int>(b.pixels[i] >> shift & 255)));
    }
    difference.largest = std::max(difference.largest, largest);
    difference.pixels += largest > ROUNDING;
  }
  return difference;
}

std::vector<std::string> pictures() {
  std::vector<std::string> names;
  for (const auto& file : fs::directory_iterator(PICTURES)) names.push_back(file.path().stem().string());
  std::ranges::sort(names);
  return names;
}

}  // namespace

class GalleryTest : public testing::TestWithParam<std::string> {};

TEST_P(GalleryTest, ShowsWhatItDid) {
  const std::string& name = GetParam();
  const size_t at = name.find('@');
  ASSERT_NE(at, std::string::npos) << "Pictures are called PAGE@DENSITY.png";
  const std::string density = name.substr(at + 1);
  const rt::Ref<rt::Bitmap> expected = read(fs::path(PICTURES) / (name + ".png"));
  ASSERT_TRUE(expected);

  const std::string shot = testing::TempDir() + name + ".png";
  const rt::Ref<rt::Bitmap> shown =
      shoot(name.substr(0, at) + " --density " + density + " --size " + std::to_string(expected->width()) + "x" +
                std::to_string(expected->height()),
            shot);
  ASSERT_TRUE(shown);
  ASSERT_EQ(shown->width(), expected->width());
  ASSERT_EQ(shown->height(), expected->height());
  const Difference difference = compare(*shown, *expected);
  EXPECT_EQ(difference.pixels, 0) << "differ, by up to " << difference.largest << ": " << shot;
}

TEST(GalleryAfterALoss, ShowsTheSame) {
  for (const std::string page : {"stage", "table"}) {
    const std::string shot = testing::TempDir() + page;
    const rt::Ref<rt::Bitmap> before = shoot(page, shot + "-before.png");
    const rt::Ref<rt::Bitmap> after = shoot(page + " --lose-context", shot + "-after.png");
    ASSERT_TRUE(before && after) << page;
    EXPECT_EQ(compare(*after, *before).pixels, 0) << shot;
  }
}

INSTANTIATE_TEST_SUITE_P(Pages, GalleryTest, testing::ValuesIn(pictures()),
                         [](const auto& page) { return std::to_string(page.index); });
