#include "poker/core/social/BuddiesAvailableForCall.h"

#include "poker/data/UniverseData.h"
#include "poker/data/buddy/BuddyCollectionData.h"
#include "poker/data/buddy/CallableUsersData.h"
#include "poker/data/location/BuddyLocationData.h"

namespace poker {

void BuddiesAvailableForCall::initialize_() {
  CoreServiceComponent::initialize_();
  bag.listen(universe()->callableUsers(), rt::Event::CHANGE, this, &BuddiesAvailableForCall::mark);
  universe()->callableUsers()->reload();
}

void BuddiesAvailableForCall::mark() {
  for (const auto& buddy : universe()->buddies()->getBuddies(BuddyCollectionData::Sorted::No)) {
    buddy->location()->setInSite(universe()->callableUsers()->hasID(buddy->id()));
  }
}

}  // namespace poker
