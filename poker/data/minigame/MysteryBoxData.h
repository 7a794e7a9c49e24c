#pragma once

#include <string>
#include <vector>

#include "core/shared/SharedInstance.h"
#include "core/social/viral/ViralFriendRequest.h"
#include "poker/data/proxy/DataCallback.h"
#include "poker/data/tree/UniverseAssetData.h"

namespace poker {

// The end of a request for the chips in some friends' boxes. Then these are empty.
class MysteryBoxGatherCallBack : public DataCallback {
  RT_CLASS(MysteryBoxGatherCallBack, DataCallback)
 public:
  explicit MysteryBoxGatherCallBack(std::vector<std::string> senderIDs) : senders(std::move(senderIDs)) {}

  const std::vector<std::string> senders;

 protected:
  void call_(const rt::Value& reply) override;
};

// Boxes of chips, which friends send one another as requests of their network. It holds those that have come, and
// remembers to whom the player has sent one lately: he can't get another one yet. No screen of this client shows them.
class MysteryBoxData : public UniverseAssetData {
  RT_CLASS(MysteryBoxData, UniverseAssetData)
 public:
  using IDs = std::vector<std::string>;
  using Requests = std::vector<rt::Ref<social::ViralFriendRequest>>;

  static int64_t SEND_TIMEOUT();  // seconds between two boxes to the same friend

  // ---- Those that have come

  uint32_t boxesCount() const { return static_cast<uint32_t>(boxes_.size()); }
  uint32_t usersCount() const { return static_cast<uint32_t>(senders().size()); }  // who have sent them
  IDs getMysteryBoxUsers();  // who have sent them, as many as one answer reaches; whoever can get one comes first

  bool checkViralFriendRequest(const social::ViralFriendRequest* request) const;  // whether it is a box for the player
  Requests addViralFriendRequests(const Requests& requests);                      // gives back those that are none
  void removeRequestsByUser(const std::string& senderID);
  rt::Ref<MysteryBoxGatherCallBack> gatherChipsForMysteryBoxes(const IDs& senderIDs);

  // ---- Those that the player sends. A change of who can get one is a `MysteryBoxDataEvent`.

  IDs filterUsersForSending(const IDs& userIDs);
  IDs generateUsersForSending();  // friends who play and others, in turns
  bool haveUsersForSending();
  bool checkValidReceiver(const std::string& userID);  // a friend who can get one
  void markReceiver(const IDs& userIDs);               // they have just got one

 private:
  IDs senders() const;
  core::SharedInstance& receivers();
  bool isLocked(const std::string& userID);
  void freeReceivers();
  void saveReceivers();

  Requests boxes_;                           // in the order of their coming
  rt::Ref<core::SharedInstance> receivers_;  // by user: when the player last sent him one, in epoch seconds
};

}  // namespace poker
