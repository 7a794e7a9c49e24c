#include "ui/scene/TiledImage.h"

#include "ui/core/ZeltoUI.h"
#include "ui/scene/Group.h"
#include "ui/scene/LayoutManager.h"

namespace ui {

void TiledImage::assemble() {
  Image::assemble();
  setTileGrid(rt::Rectangle());
  setClipContent(true);
}

void TiledImage::validateUp() {
  LayoutManager& manager = *ZeltoUI::instance->layoutManager();
  if (autoWidth() || autoHeight()) {
    int32_t textureWidth = texture() ? texture()->width : 0;
    int32_t textureHeight = texture() ? texture()->height : 0;
    bool isShare = percentWidth() != 0 || percentHeight() != 0;
    if (setSizeInternal(autoWidth() ? textureWidth : width(), autoHeight() ? textureHeight : height()) || isShare) {
      manager.invalidateUp(parent());
    }
  }
  manager.invalidateDown(this);
}

void TiledImage::validateDown() {
  setTileGrid(rt::Rectangle{0, 0, static_cast<double>(width()), static_cast<double>(height())});
  validateImagePos();
}

void HorizontalTiledImage::assemble() {
  TiledImage::assemble();
  setAutoHeight(false);
}

}  // namespace ui
