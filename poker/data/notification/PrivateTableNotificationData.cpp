#include "poker/data/notification/PrivateTableNotificationData.h"

#include "poker/data/UniverseData.h"
#include "poker/data/common/IDExtractor.h"
#include "poker/data/room/RoomCollectionData.h"
#include "poker/data/table/TableCollectionData.h"
#include "poker/data/user/UserCollectionData.h"

namespace poker {

PrivateTableNotificationData::PrivateTableNotificationData() = default;
PrivateTableNotificationData::~PrivateTableNotificationData() = default;

void PrivateTableNotificationData::deserialize(const In& in) {
  NotificationData::deserialize(in);
  roomID_ = IDExtractor::get(data()["room"]);
  table_ = nullptr;
  users_.clear();
}

rt::Ref<RoomData> PrivateTableNotificationData::room() const {
  return universe() ? universe()->rooms()->getRoomByID(roomID_) : nullptr;
}

const rt::Ref<TableData>& PrivateTableNotificationData::table() const {
  const rt::Ref<RoomData> at = table_ || data()["table"].isEmpty() ? nullptr : room();
  if (at) table_ = at->tables()->createTable(data()["table"]);
  return table_;
}

const std::vector<rt::Ref<PokerUser>>& PrivateTableNotificationData::users() const {
  if (users_.empty() && universe()) {
    In(data())["users"].each([this](const In& one) {
      if (auto user = universe()->people()->createUser(one, holder())) users_.push_back(user);
    });
  }
  return users_;
}

void PrivateTableNotificationData::removedFromUniverse() { universe()->people()->weakenUsersByKey(holder()); }

}  // namespace poker
