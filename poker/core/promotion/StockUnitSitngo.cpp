#include "poker/core/promotion/StockUnitSitngo.h"

#include "poker/data/UniverseData.h"
#include "poker/data/content/StockContentData.h"
#include "poker/data/tree/UniverseAssetHeap.h"

namespace poker {

rt::Ref<StockContentData> StockUnitSitngo::createContent() const {
  auto content = rt::make<StockContentData>("nrounds");
  universe()->assetHeap()->add(content);
  return content;
}

void StockUnitSitngo::updateProto() {
  StockUnit::updateProto();
  const core::In in(config());
  in("table_group", tableIdent_);
}

}  // namespace poker
