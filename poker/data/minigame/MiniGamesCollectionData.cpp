#include "poker/data/minigame/MiniGamesCollectionData.h"

namespace poker {

void MiniGamesCollectionData::assemble() {
  UniverseAssetDataContainer::assemble();
  addChild(slots_);
  addChild(scratchers_);
  addChild(mobileSlots_);
}

std::vector<rt::Ref<MiniGameData>> MiniGamesCollectionData::getAll(Games which) const {
  auto games = childrenAs<MiniGameData>();
  if (which == Games::Enabled) std::erase_if(games, [](const auto& game) { return !game->enabled(); });
  return games;
}

int32_t MiniGamesCollectionData::counter() const {
  int32_t sum = 0;
  for (const auto& game : getAll()) sum += game->counter();
  return sum;
}

}  // namespace poker
