#include "tools/baker/Registry.h"

#include <fstream>
#include <stdexcept>

namespace baker {

namespace {

const char* typeOf(Kind kind) {
  switch (kind) {
    case Kind::Nine:
      return "Scale9Textures";
    case Kind::Horizontal:
      return "Scale3TextureHor";
    case Kind::HorizontalMirrored:
      return "Scale3TextureHorReflected";
    case Kind::Vertical:
      return "Scale3TextureVer";
    case Kind::VerticalMirrored:
      return "Scale3TextureVerReflected";
    default:
      return "SubTexture";
  }
}

}  // namespace

void writeRegistry(const std::vector<Texture>& textures, const std::filesystem::path& file) {
  std::filesystem::create_directories(file.parent_path());
  std::ofstream out(file);
  out << "// Made by the baker from assets/art/textures.txt.\n";
  for (const Texture& texture : textures) {
    if (texture.text("registry") == "no") continue;
    out << (texture.kind == Kind::Plain ? "PLAIN" : "SLICED") << '(' << typeOf(texture.kind) << ", " << texture.name;
    if (texture.kind != Kind::Plain) {
      for (double density : DENSITIES) {
        Grid grid = texture.grid(density);
        out << ", R(" << grid.x << ", " << grid.y << ", " << grid.width << ", " << grid.height << ')';
      }
    }
    out << ")\n";
  }
  if (!out.flush()) throw std::runtime_error("can't write " + file.string());
}

}  // namespace baker
