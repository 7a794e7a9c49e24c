#pragma once

#include "poker/data/table/TableAssetData.h"

namespace poker {

class GameData;
class TablePrototypeData;

// One table.
class TableData : public TableAssetDataContainer {
  RT_CLASS(TableData, TableAssetDataContainer)
 public:
  TableData* table() const override { return const_cast<TableData*>(this); }
  TablePrototypeData* proto() const { return nullptr; }
  GameData* game() const { return nullptr; }

  int32_t playersCount() const { return playersCount_; }
  void setPlayersCount(int32_t count) { playersCount_ = count; }
  int32_t dealerPlace() const { return 0; }
  int32_t currentMoverPlace() const { return 0; }

 private:
  int32_t playersCount_ = 0;
};

}  // namespace poker
