#include "poker/data/buddy/BuddyUserData.h"

#include "poker/data/location/UserLocationData.h"

namespace poker {

rt::Ref<UserLocationData> BuddyUserData::location() const { return nullptr; }

}  // namespace poker
