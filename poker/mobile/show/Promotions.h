#pragma once

#include "runtime/Object.h"

// Whatever shows a promotion closes by itself when that ends: it listens for `StockUnitEvent::FINISHED`.
namespace poker {

class ContentData;
class HandRewardNotificationData;
class OfferData;
class SNGResultData;
class StockUnitHand;
class StockUnitNRounds;
class StockUnitOffer;
class StockUnitQuestPack;
class StockUnitTournPack;

struct ShowPromo {  // whatever has no popup of its own
  rt::Ref<ContentData> content;
};
struct ShowOffer {
  rt::Ref<StockUnitOffer> unit;
};
struct ShowOfferComplete {  // the player has fulfilled a task, and is to see his reward
  rt::Ref<OfferData> offer;
};
struct ShowAnnyversaryHand {
  rt::Ref<StockUnitHand> unit;
};
struct ShowAnnyversaryHandWin {
  rt::Ref<HandRewardNotificationData> reward;
};
struct ShowNRounds {
  rt::Ref<StockUnitNRounds> unit;
};
struct ShowQuestPack {
  rt::Ref<StockUnitQuestPack> unit;
};
struct ShowAdvertiseOffer {};  // to the advertiser's offer wall
struct ShowTournPack {
  rt::Ref<StockUnitTournPack> unit;
};

// How the player has done in a tournament that belongs to one. The result's `content` has the texts.
struct ShowNRoundsResult {
  rt::Ref<SNGResultData> result;
};
struct ShowTournPackResult {
  rt::Ref<SNGResultData> result;
};

}  // namespace poker
