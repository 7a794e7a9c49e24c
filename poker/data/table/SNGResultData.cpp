#include "poker/data/table/SNGResultData.h"

#include "poker/data/room/RoomPrototypeType.h"

namespace poker {

rt::Ref<SNGResultData> SNGResultData::create(int32_t roomType, const rt::Value& data) {
  switch (roomType) {
    case RoomPrototypeType::NROUNDS:
      return rt::make<NRoundsResultData>(data);
    case RoomPrototypeType::QUALIFIERS:
      return rt::make<QualifiersResultData>(data);
    default:
      return rt::make<SNGResultData>(data);
  }
}

void SNGResultData::setData(const rt::Value& data) {
  BaseUnit::setData(data);
  core::In in(data);
  in("delta", delta);
  in("won", won_);
  in("place", place_);
  in("place_users_count", playersPerPlace);
  if (playersPerPlace == 0) playersPerPlace = 1;
  if (in.has("award")) reward_->readExternal(rt::map({{"rewards", data["award"]}}));
  in("tgroup", tableProtoID);
  in["ny"]("stars", starsNum);
  in["ny"]("trigger", starsIdent);
}

double SNGResultData::won() const { return SNGResultData::win() ? reward_->allMoney()->getFirst()->value() : won_; }

void NRoundsResultData::setData(const rt::Value& data) {
  SNGResultData::setData(data);
  core::In in(data);
  in("won_nround", wonNround);
  in("fallback_nround", fallbackNround);
  in("round", round_);
}

void QualifiersResultData::setData(const rt::Value& data) {
  NRoundsResultData::setData(data);
  core::In in(data);
  in("utourn_export", userShootExport);
  qualifiersFinished = !in.get("registration_enabled", false);
}

}  // namespace poker
