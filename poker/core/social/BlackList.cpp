#include "poker/core/social/BlackList.h"

#include "poker/data/UniverseData.h"
#include "poker/data/buddy/BlackListCollectionData.h"

namespace poker {

void BlackList::set(const std::string& userID, bool isIgnored) const {
  BlackListCollectionData& list = *universe()->blackList();
  const auto known = list.getByID(userID);
  if (isIgnored && !known) list.addChild(rt::make<BlackListData>(userID));
  if (!isIgnored && known) list.removeChild(known.get());
}

bool BlackList::change(const rt::Ref<PokerUser>& user, bool isIgnored, const Done& done) {
  if (universe()->blackList()->containsUser(*user) == isIgnored || !running_.insert(user->id()).second) return false;
  set(user->id(), isIgnored);
  request<BlackListLoadedData>(
      bag, isIgnored ? "/user/black_list_add" : "/user/black_list_remove", rt::map({{"target", user->id()}}),
      [this, user, isIgnored, done](const rt::Ref<BlackListLoadedData>& answer) {
        running_.erase(user->id());
        answer->user = user;
        answer->inBlackList = isIgnored;
        const bool isSo =
            answer->success() || answer->error == (isIgnored ? BlackListLoadedData::BLACK_LIST_USER_ALREADY_ADDED
                                                             : BlackListLoadedData::BLACK_LIST_USER_NOT_ADDED_YET);
        if (!isSo) set(user->id(), !isIgnored);
        if (done) done(answer);
      },
      core::UniLoader::untilHeard());
  return true;
}

}  // namespace poker
