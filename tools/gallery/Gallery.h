#pragma once

#include <functional>
#include <initializer_list>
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
  explicit Gallery(rt::Ref<rt::Window> window, int part = 0);

  rt::Window& window() const { return *window_; }
  ui::ZeltoUI& root() const { return *ui::ZeltoUI::instance; }
  int width() const { return root().stageWidth(); }  // stage pixels
  int height() const { return root().stageHeight(); }

  // With which of its parts a page of several begins, from 0.
  int part() const { return part_; }
  std::string locale = "en_US";  // of the game's own pages
  double pictureAfter = 1000;    // milliseconds that the page needs until it looks as it should

  // A short text on the 2D stage, centred below that point.
  void caption(int centerX, int top, const std::string& text);

  // Calls `frame` with its time in milliseconds while the tree is drawn. Quads go to the root's renderer.
  void draw(std::function<void(int time)> frame);

  // An atlas of one picture; `color` gives each pixel as 0xAARRGGBB, not multiplied by alpha. It comes back by itself
  // after a lost context.
  rt::Ref<ui::SubTexture> paint(const std::string& name, int size, const std::function<uint32_t(int x, int y)>& color);

  // From now on the pointer tilts the device. It begins with a way from the middle to the lower right.
  void tilt();

  // Uploads something now, and again after a lost context.
  void keepLoaded(std::function<void()> load);

  // Registers the baked fonts of the present density, and has labels show their texts. Chinese, Hindi and Arabic have
  // fonts of their own, which join the others.
  void loadFonts(std::initializer_list<const char*> languages = {});

 private:
  void applyBackground();
  void loadFontVolumes(const std::string& pictures, const std::string& descriptors, const std::string& atlas,
                       double scale);
  void reload();

  rt::Ref<rt::Window> window_;
  int part_;
  std::vector<std::function<void()>> loads_;
};

}  // namespace gallery
