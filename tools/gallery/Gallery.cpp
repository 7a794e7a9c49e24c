#include "tools/gallery/Gallery.h"

#include "ui/core/AssetManager.h"
#include "ui/core/Renderer.h"
#include "ui/scene/Scene.h"

namespace gallery {

namespace {

class Sketch : public ui::Node {
 public:
  explicit Sketch(std::function<void(int)> frame) : frame_(std::move(frame)) {}
  void render(int time) override { frame_(time); }

 private:
  std::function<void(int)> frame_;
};

}  // namespace

Gallery::Gallery(rt::Ref<rt::Window> window) : window_(std::move(window)) {
  applyBackground();
  root().listen(ui::ZeltoUIEvent::LOST_CONTEXT, this, &Gallery::reload);
}

void Gallery::draw(std::function<void(int)> frame) { root().scene()->addChild(rt::make<Sketch>(std::move(frame))); }

rt::Ref<ui::SubTexture> Gallery::paint(const std::string& name, int size,
                                       const std::function<uint32_t(int, int)>& color) {
  auto picture = rt::make<rt::Bitmap>(size, size);
  for (int y = 0; y < size; ++y) {
    for (int x = 0; x < size; ++x) picture->at(x, y) = color(x, y);
  }
  ui::AssetManager& assets = *root().assetManager();
  std::string side = std::to_string(size);
  assets.addAtlasDescriptor(name, {name + ",0,0," + side + "," + side});
  assets.loadAtlas(name, picture);
  pictures_.emplace_back(name, picture);
  return assets.getTexture(name);
}

void Gallery::applyBackground() {
  ui::Renderer& renderer = *root().renderer();
  renderer.backgroundR = 0.16f;
  renderer.backgroundG = 0.2f;
  renderer.backgroundB = 0.25f;
}

void Gallery::reload() {
  applyBackground();
  for (auto& [name, picture] : pictures_) root().assetManager()->loadAtlas(name, picture);
}

}  // namespace gallery
