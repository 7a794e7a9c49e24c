#include "poker/data/table/TablePrivateAccessData.h"

#include "poker/data/UniverseData.h"
#include "poker/data/user/PokerUser.h"
#include "poker/data/user/UserCollectionData.h"

namespace poker {

rt::Ref<PokerUser> TablePrivateAccessData::creator() const {
  if (!creator_ && universe() && !creatorSource_.isEmpty()) creator_ = universe()->people()->createUser(creatorSource_);
  return creator_;
}

void TablePrivateAccessData::deserialize(const In& in) {
  TableAssetData::deserialize(in);
  in("creator", creatorSource_);
  in("create_time", createTime_);
  in("notify_on_join", notifyOnJoin_);
  if (in.has("friends_only")) {
    accessType_ = TablePrivateAccessType::BUDDIES;
  } else {
    accessType_ = in("password", password_) ? TablePrivateAccessType::PASSWORD : TablePrivateAccessType::ALL;
  }
}

}  // namespace poker
