#include "poker/core/social/NeighboursLoadedData.h"

#include "poker/data/UniverseData.h"
#include "poker/data/user/UserCollectionData.h"

namespace poker {

void NeighboursLoadedData::setData(const core::In& in) {
  if (!UniverseData::current()) return;
  in["users"].each([this](const core::In& user) {
    if (auto known = UniverseData::current()->people()->createUser(user)) neighbours.push_back(known);
  });
}

}  // namespace poker
