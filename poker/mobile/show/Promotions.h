#pragma once

#include "runtime/Object.h"

namespace poker {

class StockUnitHand;
class StockUnitNRounds;
class StockUnitOffer;
class StockUnitQuestPack;
class StockUnitTournPack;

struct ShowOffer {
  rt::Ref<StockUnitOffer> unit;
};
struct ShowAnnyversaryHand {
  rt::Ref<StockUnitHand> unit;
};
struct ShowNRounds {
  rt::Ref<StockUnitNRounds> unit;
};
struct ShowQuestPack {
  rt::Ref<StockUnitQuestPack> unit;
};
struct ShowTournPack {
  rt::Ref<StockUnitTournPack> unit;
};

}  // namespace poker
