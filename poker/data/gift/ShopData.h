#pragma once

#include "poker/data/gift/ShopItemData.h"
#include "poker/data/proxy/DataCallback.h"

namespace poker {

// A shelf of the shop. It follows what the player holds, and dispatches "change" when its items have come, gone or
// changed places.
class ShopCategoryData : public UniverseAssetDataContainer, public core::IIDUnit {
  RT_CLASS(ShopCategoryData, UniverseAssetDataContainer)
 public:
  explicit ShopCategoryData(std::string id) : id_(std::move(id)) {}

  const std::string& id() const override { return id_; }
  std::string name() const override;
  int32_t sortOrder() const;
  std::vector<rt::Ref<ShopItemData>> getItems() const { return childrenAs<ShopItemData>(); }  // in their order
  rt::Ref<ShopItemData> getItemByProtoID(std::string_view id) const;                          // or null
  bool hasNew() const;

  // ---- For the shop

  struct Offer {
    rt::Ref<GiftPrototypeData> kind;
    std::string promoIconIdent;
  };
  void fill(const std::vector<Offer>& offers);  // with these alone

 protected:
  void addChild_before(DataValueObject& child) override;  // throws for a kind that is there already
  void addedToUniverse() override;

 private:
  void onInventory(rt::Event& event);

  std::string id_;
};

// The gifts that can be bought now, on their shelves. It is empty until it is loaded, and dispatches "change" after
// each list.
class ShopData : public UniverseAssetDataContainer {
  RT_CLASS(ShopData, UniverseAssetDataContainer)
 public:
  // Whoever asks while a request runs gets that one: its functions belong to somebody else, so hear its event.
  rt::Ref<Callback> load();
  bool loaded() const { return isAsked_ && !running(request_); }  // the last request has ended, well or not

  bool discount() const { return discount_; }
  void setDiscount(bool discount);  // a change brings other prices: it loads again

  std::vector<rt::Ref<ShopCategoryData>> getCategories() const { return childrenAs<ShopCategoryData>(); }
  rt::Ref<ShopCategoryData> getCategoryByID(std::string_view id) const;  // or null
  rt::Ref<ShopItemData> getItemByProtoID(std::string_view id) const;     // the same

 protected:
  void deserialize(const In& in) override;
  void addChild_before(DataValueObject& child) override;  // throws for a category that is there already

 private:
  bool isOffered(const GiftPrototypeData& kind) const;
  void onLoaded();

  rt::Weak<Callback> request_;
  bool isAsked_ = false;
  bool discount_ = false;
  bool isOutdated_ = false;  // what is being loaded
};

}  // namespace poker
