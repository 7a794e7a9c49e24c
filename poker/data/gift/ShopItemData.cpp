#include "poker/data/gift/ShopItemData.h"

#include <algorithm>

#include "poker/data/UniverseData.h"
#include "poker/data/gift/ShopData.h"

namespace poker {

constexpr int64_t NEW_DURATION = 7 * 86400;  // seconds
constexpr int32_t HELD_FIRST = -100000;

const ShopCategoryData* ShopItemData::category() const { return above<ShopCategoryData>(*this); }

bool ShopItemData::isNew() const {
  return universe() && proto_->createDate() &&
         universe()->srvnow().epoch() - proto_->createDate()->epoch() <= NEW_DURATION;
}

int32_t ShopItemData::sortOrder() const { return inventoryAmout_ ? HELD_FIRST - inventoryAmout_ : proto_->sortOrder(); }

void ShopItemData::setInventoryAmout(int32_t amount) {
  if (amount == inventoryAmout_) return;
  inventoryAmout_ = amount;
  dispatch(rt::Event::CHANGE);
}

rt::Ref<MoneyData> ShopItemData::price() const { return inventoryAmout_ ? proto_->price()->clone(0) : proto_->price(); }

rt::Ref<MoneyData> ShopItemData::getPriceFor(int32_t count) const {
  return proto_->price()->clone(proto_->price()->value() * std::max(0, count - inventoryAmout_));
}

void ShopItemData::setPromoIconIdent(const std::string& ident) {
  if (ident == promoIconIdent_) return;
  promoIconIdent_ = ident;
  dispatch(rt::Event::CHANGE);
}

}  // namespace poker
