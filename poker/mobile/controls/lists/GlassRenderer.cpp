#include "poker/mobile/controls/lists/GlassRenderer.h"

#include "poker/mobile/I.h"
#include "poker/mobile/resources/Assets.h"
#include "ui/controls/List.h"

namespace poker {

void GlassRenderer::setData(const rt::Value& item, int32_t index, int32_t total) {
  isFirst_ = index == 0;
  ListItemRenderer::setData(item, index, total);
  setGlass(*getSkinnableGroup(), isFirst_, index == total - 1);
}

void GlassRenderer::setGlass(ui::Group& row, bool isFirst, bool isLast) {
  const Assets& assets = *I::assets;
  const rt::Ref<ui::Scale9Textures> glass = isFirst && isLast ? assets.bkg_list()
                                            : isFirst         ? assets.bkg_list_top()
                                            : isLast          ? assets.bkg_list_btm()
                                                              : assets.bkg_list_mid();
  if (auto* former = dynamic_cast<ui::Scale9Image*>(row.backgroundSkin())) return former->setTextureScale9(glass);
  row.setBackgroundSkin(rt::make<ui::Scale9Image>(glass));
}

}  // namespace poker
