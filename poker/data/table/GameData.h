#pragma once

#include "poker/data/client/GameClientCollectionData.h"

namespace poker {

// The hand that is played at a table.
class GameData : public TableAssetDataContainer {
  RT_CLASS(GameData, TableAssetDataContainer)
 public:
  GameClientCollectionData* clients() const { return clients_.get(); }
  bool needFillupOnEnter = false;  // the player must buy in first
  double smallBlind() const { return 0; }
  double bigBlind() const { return smallBlind() * 2; }

 private:
  rt::Ref<GameClientCollectionData> clients_ = link<GameClientCollectionData>();
};

}  // namespace poker
