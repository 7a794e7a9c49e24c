#pragma once

#include "core/utils/Bag.h"
#include "poker/data/user/BulkSocialUsersLoader.h"
#include "poker/data/user/PokerUser.h"
#include "poker/events/UserDataEvent.h"

namespace poker {

// For whoever shows a user, who may be known by his id alone: has his network asked for his name and picture, and calls
// `show` when they come, until the bag is emptied. Null is nobody.
template <class T, class Show>
void awaitProfile(core::Bag& bag, const rt::Ref<PokerUser>& user, T* owner, Show show) {
  if (!user || user->isSocialReady()) return;
  bag.listen(user.get(), UserDataEvent::DATA_CHANGE, owner, show);
  user->loadSocial();
}

}  // namespace poker
