#pragma once

#include <map>
#include <set>

#include "poker/data/room/RoomPrototypeData.h"

namespace poker {

class TablePrototypeData;

// All groups of rooms.
class RoomPrototypeCollectionData : public UniverseAssetDataContainer {
  RT_CLASS(RoomPrototypeCollectionData, UniverseAssetDataContainer)
 public:
  using Groups = std::vector<rt::Ref<RoomPrototypeData>>;

  const Groups& getAll() const { return groups_; }  // as they came
  bool has(std::string_view id) const { return byID_.contains(id); }
  rt::Ref<RoomPrototypeData> getByID(std::string_view id) const;         // or null
  rt::Ref<TablePrototypeData> getTableGroup(std::string_view id) const;  // of one of them, or null

  // The rangs below 100, the lowest first; those above are no steps of the ladder.
  std::vector<int32_t> getAllRangs() const { return {rangs_.begin(), rangs_.end()}; }
  int32_t minRang() const { return rangs_.empty() ? 0 : *rangs_.begin(); }
  int32_t maxRang() const { return rangs_.empty() ? 0 : *rangs_.rbegin(); }

  // Those with rooms of that game, in the order of their rang, up to the highest one; 0 is no limit.
  enum class Private : bool { LeftOut, Included };
  enum class Hidden : bool { LeftOut, Included };
  Groups getPrototypes(int32_t pokerType, int32_t type, int32_t highestRang = 0, Private privateOnes = Private::LeftOut,
                       Hidden hiddenOnes = Hidden::Included) const;
  rt::Ref<RoomPrototypeData> getWeakest(int32_t pokerType, int32_t type) const;  // or null

 protected:
  void deserialize(const In& in) override;
  void addChild_before(DataValueObject& child) override;  // throws for an id that is there already
  void removeChild_before(DataValueObject& child) override;
  void removedFromUniverse() override { clear(); }

 private:
  Groups groups_;
  std::map<std::string, rt::Ref<RoomPrototypeData>, std::less<>> byID_;
  std::set<int32_t> rangs_;
};

}  // namespace poker
