#include "poker/data/referral/PlayReferralData.h"

#include "poker/data/UniverseData.h"
#include "poker/data/room/RoomPrototypeCollectionData.h"
#include "poker/data/table/TablePrototypeCollectionData.h"

namespace poker {

void PlayReferralData::deserialize(const In& in) {
  ReferralData::deserialize(in);
  in("table_group", tableGroupIdent_);
}

rt::Ref<TablePrototypeData> PlayReferralData::getProto() const {
  if (!universe()) return nullptr;
  for (const auto& rooms : universe()->roomPrototypes()->getAll()) {
    if (const auto tables = rooms->tables()->getByIdent(tableGroupIdent_); !tables.empty()) return tables.front();
  }
  return nullptr;
}

}  // namespace poker
