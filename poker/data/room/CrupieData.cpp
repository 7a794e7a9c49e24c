#include "poker/data/room/CrupieData.h"

namespace poker {

void CrupieData::setData(const rt::Ref<PokerUser>& user, const core::In& entry) {
  setUser(user);
  setRespects(entry.get("value", 0.0));
  setChips(entry.get("gain", 0.0));
}

}  // namespace poker
