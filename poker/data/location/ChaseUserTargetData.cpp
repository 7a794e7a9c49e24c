#include "poker/data/location/ChaseUserTargetData.h"

#include "poker/data/UniverseData.h"
#include "poker/data/buddy/BuddyCollectionData.h"
#include "poker/data/user/UserData.h"
#include "poker/events/LocationDataEvent.h"

namespace poker {

bool ChaseUserTargetData::isTableTarget() const {
  return ChaseTargetData::isTableTarget() || (universe() && !universe()->buddies()->onlineStateReady());
}

std::string ChaseUserTargetData::toString() const {
  return "(user: " + (user() ? user()->id() : std::string()) + " " + ChaseTargetData::toString() + ")";
}

void ChaseUserTargetData::addedToUniverse() {
  ChaseTargetData::addedToUniverse();
  follow();
  bag().listen(location_.get(), LocationDataEvent::CHANGE, this, &ChaseUserTargetData::follow);
}

void ChaseUserTargetData::follow() {
  NotifyLock lock(*this);
  setOnline(location_->online());
  setRoomID(location_->roomID());
  setShootID(location_->shootID());
  setTableID(location_->tableID());
  setPlaying(location_->playing());
}

}  // namespace poker
