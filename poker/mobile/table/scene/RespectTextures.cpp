#include "poker/mobile/table/scene/RespectTextures.h"

#include "poker/data/UniverseData.h"
#include "poker/data/config/ConfigurationData.h"
#include "poker/data/config/PromoEventType.h"
#include "poker/mobile/I.h"
#include "poker/mobile/resources/Assets.h"

namespace poker {

bool RespectTextures::hasRanks() {
  const UniverseData* universe = UniverseData::current();
  return universe && universe->config()->isEventActive(PromoEventType::FEB23);
}

rt::Ref<ui::SubTexture> RespectTextures::respectBigTexture() {
  return hasRanks() ? nullptr : I::assets->icon_currency_respect_big();
}

rt::Ref<ui::SubTexture> RespectTextures::respectBigDisabledTexture() {
  return hasRanks() ? nullptr : I::assets->icon_currency_respect_big_inactive();
}

rt::Ref<ui::SubTexture> RespectTextures::respectToAllTexture() {
  return hasRanks() ? nullptr : I::assets->icon_single_multipleRespects_up();
}

rt::Ref<ui::SubTexture> RespectTextures::respectToAllDisabledTexture() {
  return hasRanks() ? nullptr : I::assets->icon_single_multipleRespects_disabled();
}

}  // namespace poker
