#pragma once

#include <string>
#include <vector>

#include "core/shared/SharedInstance.h"
#include "poker/core/table/CoreServiceGameComponent.h"

namespace poker {

class BuddyUserData;

// Calls buddies to the player's table, each of them at most every half an hour.
class TableInvite_ : public CoreServiceGameComponent {
  RT_CLASS(TableInvite_, CoreServiceGameComponent)
 public:
  using Buddies = std::vector<rt::Ref<BuddyUserData>>;

  bool avalible() const;                          // there are buddies elsewhere, and they could come here
  bool canCall(const std::string& userID) const;  // he wasn't called lately
  // All who aren't here, the likeliest to come first.
  enum class Called : bool { Included, LeftOut };  // lately
  Buddies getListForCall(Called called = Called::Included) const;
  virtual void request(const std::vector<std::string>& userIDs);

 protected:
  void initialize_() override;

 private:
  void forgetArrived();
  int32_t timesCalled(const std::string& userID) const;

  rt::Ref<core::SharedInstance> calls_;  // by user: when he may be called again, and how often he was
};

}  // namespace poker
