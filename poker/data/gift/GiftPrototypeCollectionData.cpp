#include "poker/data/gift/GiftPrototypeCollectionData.h"

#include <stdexcept>

namespace poker {

rt::Ref<GiftPrototypeData> GiftPrototypeCollectionData::getByID(std::string_view id) const {
  auto found = byID_.find(id);
  return found == byID_.end() ? nullptr : found->second;
}

rt::Ref<GiftPrototypeData> GiftPrototypeCollectionData::getByIdent(std::string_view ident) const {
  auto found = byIdent_.find(ident);
  return found == byIdent_.end() ? nullptr : found->second;
}

void GiftPrototypeCollectionData::addChild_before(DataValueObject& child) {
  auto& gift = static_cast<GiftPrototypeData&>(child);
  if (has(gift.id())) throw std::invalid_argument("A GiftPrototypeData with id = " + gift.id() + " already exists.");
  UniverseAssetDataContainer::addChild_before(child);
  byID_.emplace(gift.id(), &gift);
  byIdent_.insert_or_assign(gift.ident(), &gift);
}

void GiftPrototypeCollectionData::removeChild_before(DataValueObject& child) {
  UniverseAssetDataContainer::removeChild_before(child);
  const auto* gift = static_cast<GiftPrototypeData*>(&child);
  for (Index* index : {&byID_, &byIdent_}) std::erase_if(*index, [&](const auto& one) { return one.second == gift; });
}

}  // namespace poker
