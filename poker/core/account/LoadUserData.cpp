#include "poker/core/account/LoadUserData.h"

#include "poker/data/UniverseData.h"
#include "poker/data/achievement/SpecialAchievementCollectionData.h"
#include "poker/data/gift/GiftCollectionData.h"
#include "poker/data/user/UserCollectionData.h"
#include "poker/data/user/UserStatistics.h"

namespace poker {

void LoadUserData::setData(const core::In& in) {
  if (!success() || !UniverseData::current()) return;
  const core::In data = in["user"];
  user = UniverseData::current()->people()->createUser(data);
  if (!user) return;
  if (user->isGod()) {
    data["gifts"].note("$full_my", in.noted("$asked")).read(*user->gifts());
    data.read(*user->statistics());
  }
  user->specialAchievements()->readExternal(in);
}

}  // namespace poker
