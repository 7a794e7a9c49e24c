#include <vector>

#include "tools/gallery/Art.h"
#include "tools/gallery/Pages.h"
#include "ui/core/dpi.h"
#include "ui/text/Label.h"

namespace {

struct Skin {
  const char* name;
  rt::Ref<ui::Node> (*make)(const poker::Assets& assets);
};

constexpr Skin SKINS[] = {
#define PLAIN(type, name)
#define SLICED(type, name, ...) {#name, [](const poker::Assets& assets) { return gallery::image(assets.name()); }},
#include "poker/mobile/resources/Textures.inc"
#undef SLICED
#undef PLAIN
};

constexpr int SKIN_COLUMNS = 2;
constexpr int ROW = 78;

}  // namespace

// Every skin stretched to three sizes.
void gallery::skins(Gallery& gallery) {
  rt::Ref<poker::Assets> assets = loadArt(gallery);
  int columnWidth = gallery.root().stageWidthDp() / SKIN_COLUMNS;
  int perPart = std::max(1, gallery.root().stageHeightDp() / ROW) * SKIN_COLUMNS;
  int count = static_cast<int>(std::size(SKINS));
  showParts(gallery, (count + perPart - 1) / perPart, [=](ui::Group& page, int part) {
    for (int i = part * perPart; i < std::min(count, (part + 1) * perPart); ++i) {
      int left = 4 + i % perPart % SKIN_COLUMNS * columnWidth;
      int top = i % perPart / SKIN_COLUMNS * ROW;
      page.add({ui::Group::ui<ui::Label>({.left = left, .top = top})
                    .font("helveticaNeue_11_regular", 0xAAAAAA)
                    .set(&ui::Label::setText, SKINS[i].name)});
      int x = left;
      for (auto [width, height] : {std::pair(36, 30), {64, 44}, {110, 60}}) {
        rt::Ref<ui::Node> skin = SKINS[i].make(*assets);
        skin->setLeft(static_cast<int>(x * ui::dpi));
        skin->setTop(static_cast<int>((top + 15) * ui::dpi));
        skin->setWidth(static_cast<int>(width * ui::dpi));
        skin->setHeight(static_cast<int>(height * ui::dpi));
        page.addChild(skin);
        x += width + 8;
      }
    }
  });
}
