#include "poker/mobile/controls/lists/GlassRenderer.h"

#include "poker/mobile/I.h"
#include "poker/mobile/resources/Assets.h"
#include "ui/controls/List.h"

namespace poker {

void GlassRenderer::setData(const rt::Value& item, int32_t index, int32_t total) {
  isFirst_ = index == 0;
  ListItemRenderer::setData(item, index, total);
  const Assets& assets = *I::assets;
  const bool isLast = index == total - 1;
  const rt::Ref<ui::Scale9Textures> glass = isFirst_ && isLast ? assets.bkg_list()
                                            : isFirst_         ? assets.bkg_list_top()
                                            : isLast           ? assets.bkg_list_btm()
                                                               : assets.bkg_list_mid();
  ui::Group& group = *getSkinnableGroup();
  if (auto* former = dynamic_cast<ui::Scale9Image*>(group.backgroundSkin())) return former->setTextureScale9(glass);
  group.setBackgroundSkin(rt::make<ui::Scale9Image>(glass));
}

}  // namespace poker
