#pragma once

#include "poker/data/collection/CollectionPrototypeData.h"

namespace poker {

// The collections that there are. The start object brings them, and each list of a player's collections again.
class CollectionPrototypeDataContainer : public UniverseAssetDataContainer {
  RT_CLASS(CollectionPrototypeDataContainer, UniverseAssetDataContainer)
 public:
  std::vector<rt::Ref<CollectionPrototypeData>> getAll() const;  // in their order
  std::vector<rt::Ref<CollectionElementPrototypeData>> getAllElements() const;
  bool has(std::string_view id) const { return getByID(id) != nullptr; }
  rt::Ref<CollectionPrototypeData> getByID(std::string_view id) const;                // or null
  rt::Ref<CollectionElementPrototypeData> getElementByID(std::string_view id) const;  // of the piece, or null

 protected:
  void deserialize(const In& in) override;
  void addChild_before(DataValueObject& child) override;  // throws for an id that is there already
};

}  // namespace poker
