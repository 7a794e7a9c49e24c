#include "tools/baker/Registry.h"

#include <fstream>
#include <iterator>
#include <sstream>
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
  std::ostringstream out;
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
  // Writing the file recompiles half of the client, so it is only written if its content has changed.
  std::ifstream former(file);
  if (former && std::string(std::istreambuf_iterator<char>(former), {}) == out.str()) return;
  std::filesystem::create_directories(file.parent_path());
  if (!(std::ofstream(file) << out.str()).flush()) throw std::runtime_error("can't write " + file.string());
}

}  // namespace baker
