#pragma once

#include "poker/data/tree/UniverseAssetData.h"

namespace poker {

// One level of the game. A level number has one record, so whoever holds one sees whether the level has changed.
class LevelData : public UniverseAssetData {
  RT_CLASS(LevelData, UniverseAssetData)
 public:
  LevelData(int32_t level, int32_t minExperience, int32_t maxExperience)
      : level_(level), minExperience_(minExperience), maxExperience_(maxExperience) {}

  int32_t level() const { return level_; }                  // from 1
  int32_t minExperience() const { return minExperience_; }  // where it begins
  int32_t maxExperience() const { return maxExperience_; }  // where the next one does; for the last level its beginning

  // -1 below the level, 1 above it.
  int32_t experienceDeviation(double experience) const {
    return experience < minExperience_ ? -1 : experience >= maxExperience_ ? 1 : 0;
  }

 private:
  int32_t level_;
  int32_t minExperience_;
  int32_t maxExperience_;
};

// The 217 levels, which follow from the player's experience. Records are made when they are asked for.
class LevelCollectionData : public UniverseAssetDataContainer {
  RT_CLASS(LevelCollectionData, UniverseAssetDataContainer)
 public:
  rt::Ref<LevelData> getLevelByExpirience(double experience);
  rt::Ref<LevelData> getLevel(int32_t level = 1);  // beyond the last one: the last one

 protected:
  void addChild_before(DataValueObject& child) override;  // throws for a level that is here already

 private:
  LevelData* find(int32_t level) const;
};

}  // namespace poker
