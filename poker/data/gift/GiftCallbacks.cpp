#include "poker/data/gift/GiftCallbacks.h"

#include <algorithm>

#include "poker/data/UniverseData.h"
#include "poker/data/gift/GiftCollectionData.h"
#include "poker/data/gift/GiftPrototypeCollectionData.h"
#include "poker/data/gift/IGiftPromotions.h"
#include "poker/data/gift/InventoryData.h"
#include "poker/data/user/PokerUser.h"
#include "poker/data/user/UserCollectionData.h"

namespace poker {

void GiftPresentCallback::call_(const rt::Value& reply) {
  DataCallback::call_(reply);
  UniverseData* universe = UniverseData::current();
  if (!universe) return;
  const In single = In(reply)["ugift"];
  const rt::Value several = reply["ugifts"];
  const In first = single.value().map() ? single : In(several.size() ? several.at(0) : rt::Value());
  const std::string kindID = first["gift"].get("id", "");
  if (!kindID.empty()) {
    spend(kindID, count_ * std::max(1, static_cast<int32_t>(several.size())));
    universe->ask<IGiftPromotions>().markGiftSent(kindID);
  }

  rt::Ref<PokerUser> receiver = single.value().map() ? universe->people()->getUserByID(receiverID_) : nullptr;
  if (!receiver) return;
  gift_ = rt::make<GiftData>();
  gift_->readExternal(single);
  if (rt::Ref<GiftData> known = receiver->gifts()->getByID(gift_->id())) {
    gift_ = known;
  } else {
    receiver->gifts()->addGift(gift_, GiftCollectionData::Realtime::Yes);
  }
}

void GiftPresentCallback::spend(const std::string& kindID, int32_t count) const {
  UniverseData& universe = *UniverseData::current();
  rt::Ref<GiftPrototypeData> kind = universe.giftPrototypes()->getByID(kindID);
  const PokerUser* player = universe.god();
  rt::Ref<InventoryItemData> held = kind && player ? player->inventory()->getItemByPrototype(*kind) : nullptr;
  if (!held) return;
  if (held->amount() > count) {
    held->setAmount(held->amount() - count);
  } else {
    player->inventory()->removeItem(*held);
  }
}

void GiftPresentCallback::fail_(const rt::Value& failure) {
  DataCallback::fail_(failure);
  const In reserve = In(failure)["data"]["reserve"];
  if (!reserve.value().map()) return;
  reserve_ = rt::make<MoneyCollectionData>();
  reserve_->readExternal(reserve);
}

void GiftRemoveCallback::call_(const rt::Value& reply) {
  DataCallback::call_(reply);
  const UniverseData* universe = UniverseData::current();
  if (!universe || !universe->god()) return;
  GiftCollectionData& gifts = *universe->god()->gifts();
  gifts.removeChild(gifts.getByID(giftID_).get());
}

}  // namespace poker
