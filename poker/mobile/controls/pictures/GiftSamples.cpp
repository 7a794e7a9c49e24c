#include "poker/mobile/controls/pictures/GiftSamples.h"

#include "poker/data/UniverseData.h"
#include "poker/data/common/ImageSizeType.h"
#include "poker/data/gift/ShopData.h"

namespace poker {

void GiftSamples::assemble() {
  HGroup::assemble();
  for (int32_t i = 0; i < count_; ++i) addChild(places_.emplace_back(rt::make<Showcase>(scale_)));
  whileOnStage(UniverseData::current()->shop(), rt::Event::CHANGE, this, &GiftSamples::showGifts);
}

void GiftSamples::showGifts() {
  ShopData* shop = UniverseData::current()->shop();
  if (!shop->loaded()) shop->load();
  const auto shelves = shop->getCategories();
  for (size_t i = 0; i < places_.size() && !shelves.empty(); ++i) {
    const auto items = shelves[i * shelves.size() / places_.size()]->getItems();
    if (!items.empty()) places_[i]->setUrl(items.back()->proto()->getUrl(ImageSizeType::MEDIUM));
  }
}

}  // namespace poker
