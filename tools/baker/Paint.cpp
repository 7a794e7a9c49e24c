#include "tools/baker/Paint.h"

#include <stdexcept>

#include "tools/baker/Parallel.h"
#include "tools/baker/Png.h"
#include "tools/baker/Recipes.h"
#include "tools/replaceFile.h"

namespace baker {

void checkRecipes(const std::vector<Texture>& textures) {
  std::string missing;
  for (const Texture& texture : textures) {
    if (recipes().count(texture.recipe) == 0) missing += "\n  " + texture.name;
  }
  if (!missing.empty()) throw std::runtime_error("no recipe for" + missing);
}

std::unique_ptr<Canvas> paint(const Texture& texture, double density) {
  auto canvas = std::make_unique<Canvas>(texture.pixelWidth(density), texture.pixelHeight(density), density);
  recipes().at(texture.recipe)(*canvas, texture);
  cairo_surface_flush(canvas->surface());
  return canvas;
}

std::string encodePng(cairo_surface_t* picture) {
  const int width = cairo_image_surface_get_width(picture);
  const int height = cairo_image_surface_get_height(picture);
  const int row = cairo_image_surface_get_stride(picture);
  std::vector<uint8_t> pixels;
  pixels.reserve(static_cast<size_t>(width) * static_cast<size_t>(height) * 4);
  for (int y = 0; y < height; ++y) {
    const uint8_t* from = cairo_image_surface_get_data(picture) + static_cast<ptrdiff_t>(y) * row;
    for (int x = 0; x < width; ++x, from += 4) {
      const int alpha = from[3];
      for (int channel : {2, 1, 0}) {
        pixels.push_back(static_cast<uint8_t>(alpha > 0 ? (from[channel] * 255 + alpha / 2) / alpha : 0));
      }
      pixels.push_back(from[3]);
    }
  }
  return encodePng(width, height, pixels.data());
}

void bakePictures(const std::vector<Texture>& textures, double density, const std::filesystem::path& folder) {
  checkRecipes(textures);
  parallel(textures.size(), [&](size_t i) {
    std::filesystem::path file = folder / (textures[i].name + ".png");
    std::filesystem::create_directories(file.parent_path());
    replaceFile(file, encodePng(paint(textures[i], density)->surface()));
  });
}

}  // namespace baker
