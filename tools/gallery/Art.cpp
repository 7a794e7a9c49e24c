#include "tools/gallery/Art.h"

#include <stdexcept>

#include "runtime/Number.h"
#include "runtime/files/File.h"
#include "runtime/picture/Picture.h"
#include "ui/core/AssetManager.h"
#include "ui/core/dpi.h"
#include "ui/scene/Scale3ImageHor.h"
#include "ui/scene/Scale3ImageVer.h"
#include "ui/scene/Scale9Image.h"
#include "ui/scene/Scene.h"

namespace gallery {

namespace {

std::string read(const std::string& name) {
  std::optional<std::string> content = rt::File::package().resolve(name).read();
  if (!content) throw std::runtime_error("Can't read " + name + "; the build target \"assets\" makes it");
  return std::move(*content);
}

std::vector<std::string> lines(const std::string& text) {
  std::vector<std::string> result;
  for (size_t at = 0; at <= text.size();) {
    size_t end = std::min(text.find('\n', at), text.size());
    result.push_back(text.substr(at, end - at));
    at = end + 1;
  }
  return result;
}

class Parts : public ui::Group {
 public:
  Parts(int first, int count, std::function<void(ui::Group&, int)> build)
      : part_(first % count), count_(count), build_(std::move(build)) {}

  void touchEnd(bool inside) override {
    if (!inside) return;
    part_ = (part_ + 1) % count_;
    show();
  }

 private:
  void assemble() override {
    Group::assemble();
    setTouchable(true);
    place({.wide = 100, .high = 100});
    show();
  }
  void show() {
    removeAllChildren();
    build_(*this, part_);
  }

  int part_;
  int count_;
  std::function<void(ui::Group&, int)> build_;
};

}  // namespace

rt::Ref<poker::Assets> loadArt(Gallery& gallery) {
  const bool hasOwnFonts = gallery.locale == "ar_AR" || gallery.locale == "hi_IN" || gallery.locale == "zh_CN";
  hasOwnFonts ? gallery.loadFonts({gallery.locale.c_str()}) : gallery.loadFonts();
  ui::AssetManager& manager = *gallery.root().assetManager();
  std::string folder = rt::numberText(ui::dpi) + "x/";
  int packed = poker::Assets::PACKED_ATLASES_COUNT.at(ui::dpi);
  for (int page = 0; page <= packed; ++page) {
    std::string number = std::to_string(page);
    std::string name = "page" + number;
    manager.addAtlasDescriptor(name, lines(read(folder + number)));
    std::string bytes = read(folder + "android/" + number + (page == 0 ? ".png" : ".atf"));
    if (page == 0) {
      rt::Ref<rt::Bitmap> picture =
          rt::Picture::decode(std::span(reinterpret_cast<const uint8_t*>(bytes.data()), bytes.size()));
      gallery.keepLoaded([&manager, name, picture] { manager.loadAtlas(name, picture); });
    } else {
      gallery.keepLoaded([&manager, name, bytes] { manager.loadAtlas(name, bytes); });
    }
  }
  return rt::make<poker::Assets>(manager, ui::dpi);
}

rt::Ref<ui::Node> image(const rt::Ref<ui::SubTexture>& texture) { return rt::make<ui::Image>(texture); }
rt::Ref<ui::Node> image(const rt::Ref<ui::Scale9Textures>& texture) { return rt::make<ui::Scale9Image>(texture); }
rt::Ref<ui::Node> image(const rt::Ref<ui::IScale3TextureHor>& texture) { return rt::make<ui::Scale3ImageHor>(texture); }
rt::Ref<ui::Node> image(const rt::Ref<ui::IScale3TextureVer>& texture) { return rt::make<ui::Scale3ImageVer>(texture); }

void showParts(Gallery& gallery, int count, std::function<void(ui::Group& page, int part)> build) {
  gallery.root().scene()->addChild(rt::make<Parts>(gallery.part(), count, std::move(build)));
}

}  // namespace gallery
