#include "tools/baker/Paint.h"

#include <stdexcept>

#include "tools/baker/Parallel.h"
#include "tools/baker/Recipes.h"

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

void writePng(const std::filesystem::path& file, cairo_surface_t* picture) {
  if (cairo_surface_write_to_png(picture, file.c_str()) != CAIRO_STATUS_SUCCESS) {
    throw std::runtime_error("can't write " + file.string());
  }
}

void bakePictures(const std::vector<Texture>& textures, double density, const std::filesystem::path& folder) {
  checkRecipes(textures);
  parallel(textures.size(), [&](size_t i) {
    std::filesystem::path file = folder / (textures[i].name + ".png");
    std::filesystem::create_directories(file.parent_path());
    writePng(file, paint(textures[i], density)->surface());
  });
}

}  // namespace baker
