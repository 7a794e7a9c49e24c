#pragma once

#include "poker/data/gift/InventoryItemData.h"

namespace poker {

class PrototypeData;

struct InventoryCategoryType {
  InventoryCategoryType() = delete;

  static constexpr uint32_t GIFTS = 1;
};

// All that the player holds of one sort of things.
class InventoryCategoryData : public UserAssetDataContainer {
  RT_CLASS(InventoryCategoryData, UserAssetDataContainer)
 public:
  explicit InventoryCategoryData(uint32_t categoryType) : type(categoryType) {}

  const uint32_t type;

  std::vector<rt::Ref<InventoryItemData>> getItems() const { return childrenAs<InventoryItemData>(); }
  rt::Ref<InventoryItemData> getItemByProto(std::string_view id) const;  // or null

 protected:
  void addChild_before(DataValueObject& child) override;  // throws for a kind that is there already
};

// What a user can give away without paying. Only the own player's is kept; it has one category, his gifts.
//
// A list that is read replaces the former one. It dispatches "change" when items have come or gone, and
// `InventoryDataEvent`s bubble from each item.
class InventoryData : public UserAssetDataContainer {
  RT_CLASS(InventoryData, UserAssetDataContainer)
 public:
  std::vector<rt::Ref<InventoryItemData>> getAll() const;
  rt::Ref<InventoryItemData> getItemByID(std::string_view id) const;  // or null, as the others
  rt::Ref<InventoryItemData> getItemByPrototype(const PrototypeData& kind) const;
  int32_t getAmountByPrototype(const PrototypeData& kind) const;
  std::vector<rt::Ref<InventoryCategoryData>> getCategories() const { return childrenAs<InventoryCategoryData>(); }
  rt::Ref<InventoryCategoryData> getCategory(uint32_t type) const;

  void addItem(const rt::Ref<InventoryItemData>& item);  // throws for a category that isn't there
  void removeItem(InventoryItemData& item);
  void clear() override;  // the categories stay

 protected:
  void deserialize(const In& in) override;
  void addChild_before(DataValueObject& child) override;  // throws for whatever isn't a new category
  void addedToUniverse() override;

 private:
  rt::Ref<InventoryCategoryData> categoryOf(const InventoryItemData& item) const;
};

}  // namespace poker
