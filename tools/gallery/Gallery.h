#pragma once

#include <functional>
#include <string>
#include <vector>

#include "runtime/window/Window.h"
#include "ui/core/SubTexture.h"
#include "ui/core/ZeltoUI.h"

// A page is built once, when the user interface is ready: by nodes added to the scene, or by a function that draws each
// frame.
namespace gallery {

class Gallery : public rt::Object {
 public:
  explicit Gallery(rt::Ref<rt::Window> window);

  rt::Window& window() const { return *window_; }
  ui::ZeltoUI& root() const { return *ui::ZeltoUI::instance; }
  int width() const { return root().stageWidth(); }  // stage pixels
  int height() const { return root().stageHeight(); }

  // Calls `frame` with its time in milliseconds while the tree is drawn. Quads go to the root's renderer.
  void draw(std::function<void(int time)> frame);

  // An atlas of one picture; `color` gives each pixel as 0xAARRGGBB, not multiplied by alpha. It comes back by itself
  // after a lost context.
  rt::Ref<ui::SubTexture> paint(const std::string& name, int size, const std::function<uint32_t(int x, int y)>& color);

 private:
  void applyBackground();
  void reload();

  rt::Ref<rt::Window> window_;
  std::vector<std::pair<std::string, rt::Ref<rt::Bitmap>>> pictures_;
};

}  // namespace gallery
