#pragma once

#include <set>

#include "poker/core/service/CoreServiceComponent.h"
#include "poker/core/social/BlackListLoadedData.h"

namespace poker {

// Changes whom the player ignores, here and on the server. A change shows at once, and is taken back when the server
// refuses it.
class BlackList : public CoreServiceComponent {
  RT_CLASS(BlackList, CoreServiceComponent)
 public:
  using Done = std::function<void(const rt::Ref<BlackListLoadedData>& answer)>;

  // False where there is nothing to change, or a former change of the same user is still on its way.
  bool addUser(const rt::Ref<PokerUser>& user, const Done& done = nullptr) { return change(user, true, done); }
  bool removeUser(const rt::Ref<PokerUser>& user, const Done& done = nullptr) { return change(user, false, done); }

 private:
  bool change(const rt::Ref<PokerUser>& user, bool isIgnored, const Done& done);
  void set(const std::string& userID, bool isIgnored) const;

  std::set<std::string> running_;  // by user
};

}  // namespace poker
