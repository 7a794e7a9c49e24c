#pragma once

#include "core/unit/IIDUnit.h"
#include "poker/data/buddy/BuddyState.h"
#include "poker/data/location/BuddyLocationData.h"
#include "poker/data/proxy/Callback.h"
#include "poker/data/user/UserAssetData.h"

namespace poker {

class PokerUser;

// One of the buddies, or somebody whom the player has asked to be one, with the place where he is.
class BuddyUserData : public UniverseAssetDataContainer, public IUserAsset, public IUserListData, public core::IIDUnit {
  RT_CLASS(BuddyUserData, UniverseAssetDataContainer)
 public:
  explicit BuddyUserData(std::string id = {}, int32_t state = BuddyState::BUDDY);
  ~BuddyUserData() override;

  const std::string& id() const override { return id_; }
  UserData* user() const override;  // made when he is first asked for; null outside of the universe
  const rt::Ref<BuddyLocationData>& location() const { return location_; }

  int32_t state() const { return state_; }
  void setState(int32_t state);  // `NOT_BUDDY` takes him out of the list
  bool isBuddy() const { return state_ == BuddyState::BUDDY; }
  bool isRequested() const { return state_ == BuddyState::REQUESTED; }
  bool notBuddy() const { return state_ == BuddyState::NOT_BUDDY; }
  bool isAppFriend() const;  // of the player's network; those stay buddies
  bool canRemove() const { return !isAppFriend(); }

  // Ends the friendship, or takes the player's request back.
  enum class Cancelable : bool { No, Yes };
  void request_remove(Cancelable cancelable = Cancelable::Yes, const rt::Ref<Callback>& callback = nullptr);

  std::string requestID;  // of the player's request; empty until the server has named it

 protected:
  void addedToUniverse() override;

 private:
  std::string id_;
  int32_t state_;
  rt::Ref<BuddyLocationData> location_;
  mutable rt::Ref<PokerUser> user_;
};

}  // namespace poker
