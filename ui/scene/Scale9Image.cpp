#include "ui/scene/Scale9Image.h"

#include "ui/core/ZeltoUI.h"
#include "ui/scene/Group.h"
#include "ui/scene/LayoutManager.h"

namespace ui {

Scale9Textures::Scale9Textures(const rt::Ref<SubTexture>& picture, const rt::Rectangle& middle)
    : texture(picture), scaleRect(middle), width(picture->width), height(picture->height) {}

rt::Ref<SubTexture> Scale9Textures::centerMiddleTexture() const {
  return rt::make<SubTexture>(texture->atlasTexture, static_cast<int>(texture->x + scaleRect.x),
                              static_cast<int>(texture->y + scaleRect.y), static_cast<int>(scaleRect.width),
                              static_cast<int>(scaleRect.height));
}

Scale9ImageBase::Scale9ImageBase(const rt::Ref<Scale9Textures>& textures, bool tileMiddle)
    : first_(textures), tileMiddle_(tileMiddle) {}

void Scale9ImageBase::assemble() {
  Image::assemble();
  if (tileMiddle_) setAllowTileMiddle(true);
  setTextureScale9(std::exchange(first_, nullptr));
}

void Scale9ImageBase::setTextureScale9(const rt::Ref<Scale9Textures>& textures) {
  if (textures && textures->texture == texture()) return;
  setScale9Grid(textures && textures->texture ? std::optional(textures->scaleRect) : std::nullopt);
  Image::setTexture(textures ? textures->texture : nullptr);
  invalidate();
}

void Scale9ImageBase::validateUp() {
  LayoutManager& manager = *ZeltoUI::instance->layoutManager();
  if (setSizeInternal(autoWidth() ? texturesWidth() : width(), autoHeight() ? texturesHeight() : height())) {
    manager.invalidateUp(parent());
  }
  manager.invalidateDown(this);
}

}  // namespace ui
