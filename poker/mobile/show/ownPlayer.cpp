#include "poker/mobile/show/ownPlayer.h"

#include "poker/data/UniverseData.h"

namespace poker {

rt::Ref<PokerUser> ownPlayer() {
  const UniverseData* universe = UniverseData::current();
  return rt::Ref(universe ? universe->god() : nullptr);
}

}  // namespace poker
