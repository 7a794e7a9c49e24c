#include "poker/data/buddy/BuddyUserData.h"

#include <algorithm>

#include "poker/data/UniverseData.h"
#include "poker/data/user/UserCollectionData.h"
#include "poker/events/BuddyDataEvent.h"

namespace poker {

BuddyUserData::BuddyUserData(std::string id, int32_t state)
    : id_(std::move(id)), state_(state), location_(link<BuddyLocationData>()) {}

BuddyUserData::~BuddyUserData() = default;

UserData* BuddyUserData::user() const {
  if (!user_ && universe()) user_ = universe()->people()->createUser(rt::Value(id_));
  return user_.get();
}

void BuddyUserData::setState(int32_t state) {
  if (state_ == state) return;
  state_ = state;
  dispatch<BuddyDataEvent>(BuddyDataEvent::BUDDY_STATE_CHANGE, true);
}

bool BuddyUserData::isAppFriend() const {
  return universe() && std::ranges::find(universe()->appFriends(), id_) != universe()->appFriends().end();
}

void BuddyUserData::request_remove(Cancelable cancelable, const rt::Ref<Callback>& callback) {
  dispatch<BuddyDataEvent>(BuddyDataEvent::REQUEST_REMOVE, true, cancelable == Cancelable::Yes, id_, callback);
}

void BuddyUserData::addedToUniverse() {
  UniverseAssetDataContainer::addedToUniverse();
  dispatch<BuddyDataEvent>(BuddyDataEvent::BUDDY_STATE_CHANGE, true);
}

}  // namespace poker
