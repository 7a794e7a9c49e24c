#include "poker/data/shoot/UserShootData.h"

#include "poker/events/ShootDataEvent.h"

namespace poker {

ShootData* UserShootData::shootData() const { return const_cast<ShootData*>(above<ShootData>(*this)); }

void UserShootData::setState(int32_t state) {
  if (shootData() && shootData()->state() == ShootTournState::CANCELED) state = ShootUserState::REFUNDED;
  if (state_ == state) return;
  state_ = state;
  if (shootData()) shootData()->dispatch<ShootDataEvent>(ShootDataEvent::USER_STATE_CHANGE, true);
}

void UserShootData::deserialize(const In& in) {
  UniverseAssetDataContainer::deserialize(in);
  in("id", id_);
  in("place", place_);
  in("round", round_);
  in("award", *avard_);
  if (rt::Value location = in["location"].value(); location.list() && location.size() == 2) {
    backendId_ = location.at(0).toText();
    tableIdx_ = location.at(1).toInt();
  }
  in("state", this, &UserShootData::setState);
}

}  // namespace poker
