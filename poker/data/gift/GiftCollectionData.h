#pragma once

#include <map>

#include "core/utils/Changes.h"
#include "poker/data/gift/GiftData.h"

namespace poker {

// A user's gifts. Those that this client must not show are left out. It dispatches `GiftDataEvent`s.
//
// A list that is read replaces the former one. The own player's is often only a part, and then adds to it, unless it
// was noted as "$full_my", with the mark of its question: what has come or gone since stays so.
class GiftCollectionData : public UserAssetDataContainer {
  RT_CLASS(GiftCollectionData, UserAssetDataContainer)
 public:
  using List = std::vector<rt::Ref<GiftData>>;

  enum class Realtime : bool { No, Yes };  // whether it came just now, or with a list
  rt::Ref<GiftData> addGift(const rt::Ref<GiftData>& gift, Realtime realtime = Realtime::No);

  const List& getAll() const { return list_; }  // the newest first
  bool has(std::string_view id) const { return byID_.contains(id); }
  rt::Ref<GiftData> getByID(std::string_view id) const;  // or null
  List getByPrototypeID(std::string_view id) const;

  bool willAccept() const;  // one from the player

 protected:
  void deserialize(const In& in) override;
  void addChild_before(DataValueObject& child) override;  // throws for an id that is there already
  void removeChild_before(DataValueObject& child) override;

 private:
  List list_;
  std::map<std::string, rt::Ref<GiftData>, std::less<>> byID_;
  core::Changes changes_;
};

}  // namespace poker
