#include "poker/data/gift/InventoryItemData.h"

#include "core/errors/quarnzelto/Errors.h"
#include "poker/data/UniverseData.h"
#include "poker/data/gift/GiftPrototypeCollectionData.h"
#include "poker/events/InventoryDataEvent.h"

namespace poker {

rt::Ref<GiftPrototypeData> InventoryItemData::proto() const {
  if (!universe()) return nullptr;
  rt::Ref<GiftPrototypeData> kind = universe()->giftPrototypes()->getByID(protoID_);
  if (!kind) {
    throw core::quarnzelto::NotSupportedError("Prototype " + categoryType_ + "not supproted for inventories");
  }
  return kind;
}

void InventoryItemData::setAmount(int32_t amount) {
  if (amount == amount_) return;
  amount_ = amount;
  dispatch<InventoryDataEvent>(InventoryDataEvent::ITEM_AMOUNT_CHANGE, true);
}

void InventoryItemData::deserialize(const In& in) {
  UserAssetData::deserialize(in);
  in("item_id", protoID_);
  in("item_type", categoryType_);
  id_ = categoryType_ + protoID_;
  in("amount", this, &InventoryItemData::setAmount);
}

}  // namespace poker
