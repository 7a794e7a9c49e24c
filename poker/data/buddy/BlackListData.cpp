#include "poker/data/buddy/BlackListData.h"

#include "poker/data/UniverseData.h"
#include "poker/data/user/UserCollectionData.h"

namespace poker {

UserData* BlackListData::victim() const {
  if (!universe()) return nullptr;
  if (!victim_) victim_ = universe()->people()->createUser(rt::Value(victimID));
  return victim_.get();
}

}  // namespace poker
