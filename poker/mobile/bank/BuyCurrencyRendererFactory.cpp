#include "poker/mobile/bank/BuyCurrencyRendererFactory.h"

#include "poker/mobile/bank/AdvertiseOfferBankRenderer.h"
#include "poker/mobile/bank/AskChipsBankRenderer.h"
#include "poker/mobile/bank/BuyCurrencyRenderer.h"
#include "poker/mobile/bank/OfferBankRenderer.h"
#include "poker/mobile/bank/VideoOfferBankRenderer.h"

namespace poker {

const rt::Class* BuyCurrencyRendererFactory::getItemClass(const rt::Value& item) {
  if (const auto* sold = item.as<BuyCurrencyRendererData>()) {
    return sold->paymentVariant->offerID.empty() ? &BuyCurrencyRenderer::classOf() : &OfferBankRenderer::classOf();
  }
  if (item.as<SupersonicBankRendererData>()) return &VideoOfferBankRenderer::classOf();
  if (item.as<StockUnitSupersonic>()) return &AdvertiseOfferBankRenderer::classOf();
  return &AskChipsBankRenderer::classOf();
}

}  // namespace poker
