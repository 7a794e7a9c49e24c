#include "poker/mobile/resources/Assets.h"

#include <array>
#include <unordered_map>

#include "runtime/Number.h"

namespace poker {

namespace {

constexpr std::array<double, 5> DENSITIES = {1, 1.5, 2, 3, 4};

struct Cut {
  int x = 0;
  int y = 0;
  int width = 0;
  int height = 0;
};

enum class Kind : uint8_t {
  SubTexture,
  Scale9Textures,
  Scale3TextureHor,
  Scale3TextureHorReflected,
  Scale3TextureVer,
  Scale3TextureVerReflected
};

struct Entry {
  const char* name;
  Kind kind;
  Cut cuts[DENSITIES.size()];
};

constexpr Entry ENTRIES[] = {
#define PLAIN(type, name) {#name, Kind::type, {}},
#define R(x, y, width, height) \
  { x, y, width, height }
#define SLICED(type, name, ...) {#name, Kind::type, {__VA_ARGS__}},
#include "poker/mobile/resources/Textures.inc"
#undef SLICED
#undef R
#undef PLAIN
};

rt::Ref<rt::Object> slice(Kind kind, const rt::Ref<ui::SubTexture>& texture, const rt::Rectangle& cut) {
  auto x = static_cast<int32_t>(cut.x);
  auto width = static_cast<int32_t>(cut.width);
  switch (kind) {
    case Kind::Scale9Textures:
      return rt::make<ui::Scale9Textures>(texture, cut);
    case Kind::Scale3TextureHor:
      return rt::make<ui::Scale3TextureHor>(texture, x, width);
    case Kind::Scale3TextureHorReflected:
      return rt::make<ui::Scale3TextureHorReflected>(texture, x);
    case Kind::Scale3TextureVer:
      return rt::make<ui::Scale3TextureVer>(texture, x, width);
    case Kind::Scale3TextureVerReflected:
      return rt::make<ui::Scale3TextureVerReflected>(texture, x);
    case Kind::SubTexture:
      break;
  }
  return texture;
}

}  // namespace

const std::map<double, int> Assets::NOT_PACKED_ATLASES_COUNT = {{1, 1}, {1.5, 1}, {2, 1}, {3, 1}, {4, 1}};
const std::map<double, int> Assets::PACKED_ATLASES_COUNT = {{1, 1}, {1.5, 2}, {2, 3}, {3, 6}, {4, 10}};
std::map<std::string, rt::Rectangle, std::less<>> Assets::scaleRects;

Assets::Assets(const ui::AssetManager& manager, double density) : textures_(COUNT) {
  for (const Entry& entry : ENTRIES) {
    if (entry.kind == Kind::SubTexture) continue;
    for (size_t i = 0; i < DENSITIES.size(); ++i) {
      const Cut& cut = entry.cuts[i];
      scaleRects[std::string(entry.name) + "_" + rt::numberText(DENSITIES[i])] =
          rt::Rectangle(cut.x, cut.y, cut.width, cut.height);
    }
  }
  std::string scale = "_" + rt::numberText(density);
  for (size_t i = 0; i < COUNT; ++i) {
    const Entry& entry = ENTRIES[i];
    const rt::Ref<ui::SubTexture>& texture = manager.getTexture(entry.name);
    if (entry.kind == Kind::SubTexture) {
      textures_[i] = texture;
      continue;
    }
    auto cut = scaleRects.find(entry.name + scale);
    if (cut == scaleRects.end()) throw std::invalid_argument("no art for density " + rt::numberText(density));
    textures_[i] = slice(entry.kind, texture, cut->second);
  }
}

rt::Object* Assets::find(std::string_view name) const {
  static const std::unordered_map<std::string_view, size_t> places = [] {
    std::unordered_map<std::string_view, size_t> result;
    for (size_t i = 0; i < COUNT; ++i) result[ENTRIES[i].name] = i;
    return result;
  }();
  auto found = places.find(name);
  return found == places.end() ? nullptr : textures_[found->second].get();
}

}  // namespace poker
