#include "host/Portrait.h"

#include <algorithm>
#include <cmath>
#include <functional>
#include <iterator>

namespace host {

namespace {

constexpr int FACE_SIZE = 200;
constexpr uint32_t GROUNDS[] = {0x24548F, 0x1F6F7A, 0x643A96, 0x8F3658, 0x96601F, 0x2F6E3C, 0x3B4594};
constexpr uint32_t SHIRTS[] = {0xB8343A, 0x26407A, 0x3A4256, 0x2F6B47, 0x8A5A1E};
struct Complexion {
  uint32_t skin;
  uint32_t hair;
};
constexpr Complexion COMPLEXIONS[] = {{0xE9BD98, 0x4A3024}, {0xF0CBAA, 0xE2B24C}, {0xE4B58E, 0x8A4526},
                                      {0xA8714A, 0x241A18}, {0x7C4E34, 0x1C1616}, {0xEDC7A6, 0x9A9AA2}};

struct Oval {
  double x;
  double y;
  double width;  // half of it, as with the height
  double height;
};

uint32_t mixed(uint32_t from, uint32_t to, double part) {
  uint32_t result = 0xFF000000;
  for (int shift : {0, 8, 16}) {
    const double a = from >> shift & 255;
    const double b = to >> shift & 255;
    result |= static_cast<uint32_t>(std::lround(a + (b - a) * part)) << shift;
  }
  return result;
}

// The edge runs out over so many pixels.
void fill(rt::Bitmap& picture, const Oval& oval, uint32_t color, double edge = 1.5) {
  for (int y = 0; y < FACE_SIZE; ++y) {
    for (int x = 0; x < FACE_SIZE; ++x) {
      const double distance = std::hypot((x + 0.5 - oval.x) / oval.width, (y + 0.5 - oval.y) / oval.height);
      const double inside = (1 - distance) * std::min(oval.width, oval.height) / edge + 0.5;
      if (inside > 0) picture.at(x, y) = mixed(picture.at(x, y), color, std::min(inside, 1.0));
    }
  }
}

}  // namespace

rt::Ref<rt::Bitmap> drawPortrait(const std::string& id, bool isFemale) {
  size_t chance = std::hash<std::string>()(id);
  const auto oneOf = [&chance](const auto& list) {
    const size_t index = chance % std::size(list);
    chance /= std::size(list);
    return list[index];
  };
  const uint32_t ground = oneOf(GROUNDS);
  const uint32_t shirt = oneOf(SHIRTS);
  const auto [skin, hair] = oneOf(COMPLEXIONS);
  const uint32_t shade = mixed(skin, 0x5A2A1A, 0.25);
  const bool isCurly = chance % 3 == 0;

  auto picture = rt::make<rt::Bitmap>(FACE_SIZE, FACE_SIZE, 0xFF000000 | ground);
  fill(*picture, {100, 80, 110, 110}, mixed(ground, 0xFFFFFF, 0.4), 110);
  for (const int side : {-1, 1}) fill(*picture, {100.0 + side * 42, 110, 9, 13}, shade);
  if (isFemale) fill(*picture, isCurly ? Oval{100, 38, 20, 20} : Oval{100, 116, 53, 62}, mixed(hair, 0, 0.1));
  fill(*picture, {100, 222, 80, 62}, shirt);
  fill(*picture, {100, 158, 19, 24}, shade);
  fill(*picture, isCurly && !isFemale ? Oval{100, 80, 56, 48} : Oval{100, 88, 46, 46}, hair);
  fill(*picture, {100, 112, 40, 43}, skin);
  for (const int side : {-1, 1}) {
    const double x = 100 + side * 16;
    fill(*picture, {x, 95, 9, 2.5}, mixed(hair, 0, 0.2));
    fill(*picture, {x, 107, 7, 6}, 0xFFFFFF);
    fill(*picture, {x, 107, 4, 4.5}, 0x2A2220);
  }
  fill(*picture, {100, 121, 5, 3.5}, shade);
  fill(*picture, {100, 134, 14, 7}, 0xB83A3A);
  fill(*picture, {100, 130, 17, 6.5}, skin);  // what is left of the mouth smiles
  return picture;
}

}  // namespace host
