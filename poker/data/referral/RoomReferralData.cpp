#include "poker/data/referral/RoomReferralData.h"

#include "poker/data/location/ChaseTargetData.h"
#include "poker/data/room/RoomPrototypeType.h"

namespace poker {
namespace {

bool isNamed(const rt::Value& type) { return !type.isEmpty() && !type.toText().empty(); }

}  // namespace

rt::Ref<ChaseTargetData> RoomReferralData::getChaseTarget() {
  auto target = rt::make<ChaseTargetData>();
  if (!roomID.empty()) target->setRoomID(roomID);
  target->setRoomPokerType(pokerType);
  target->setRoomProtoType(protoType);
  return target;
}

void RoomReferralData::readPokerType(const rt::Value& type) {
  if (isNamed(type)) pokerType = RoomPokerType::toNumber(type);
}

void RoomReferralData::deserialize(const In& in) {
  ReferralData::deserialize(in);
  if (!in("room_id", roomID)) in("id", roomID);
  const rt::Value kind = in[in.has("groupType") ? "groupType" : "rgroup_type"].value();
  if (isNamed(kind)) protoType = RoomPrototypeType::toNumber(kind);
  readPokerType(in[in.has("pokerType") ? "pokerType" : "poker_type"].value());
}

void RoomReferralData::serialize(const Out& out) const {
  ReferralData::serialize(out);
  if (!roomID.empty()) out("room_id", roomID);
}

void RoomReferralData::deserializeHref(const Arguments& arguments) {
  if (type() != ReferralType::ROOM) return;
  roomID = argument(arguments, 0);
  if (!argument(arguments, 1).empty()) protoType = RoomPrototypeType::toNumber(arguments[1]);
  readPokerType(argument(arguments, 2));
}

}  // namespace poker
