#pragma once

#include "poker/data/gift/GiftPrototypeData.h"

namespace poker {

class ShopCategoryData;

// A gift in the shop. What the player holds of it costs him nothing. It dispatches "change".
class ShopItemData : public UniverseAssetData {
  RT_CLASS(ShopItemData, UniverseAssetData)
 public:
  explicit ShopItemData(rt::Ref<GiftPrototypeData> kind) : proto_(std::move(kind)) {}

  const rt::Ref<GiftPrototypeData>& proto() const { return proto_; }
  const ShopCategoryData* category() const;  // null outside of the shop
  bool isNew() const;                        // it has been sold for a week at most
  int32_t sortOrder() const;                 // held ones first, the most first

  int32_t inventoryAmout() const { return inventoryAmout_; }  // that the player holds
  void setInventoryAmout(int32_t amount);
  rt::Ref<MoneyData> price() const;                         // of the next one
  rt::Ref<MoneyData> getPriceFor(int32_t count = 1) const;  // of all together

  const std::string& promoIconIdent() const { return promoIconIdent_; }  // of the promotion that it belongs to
  void setPromoIconIdent(const std::string& ident);
  rt::Value promoIconData;

 private:
  const rt::Ref<GiftPrototypeData> proto_;
  int32_t inventoryAmout_ = 0;
  std::string promoIconIdent_;
};

}  // namespace poker
