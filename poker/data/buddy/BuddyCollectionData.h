#pragma once

#include <map>
#include <string_view>
#include <vector>

#include "poker/data/buddy/BuddyUserData.h"
#include "poker/data/proxy/IErrorHandler.h"

namespace poker {

class TableData;

// The player's buddies, and those whom he has asked to become one. It talks to no server: wishes go up the tree as
// `BuddyDataEvent`s, and so do the errors of what was sent for them.
//
// Whoever hasn't answered yet is no buddy: methods leave him out unless they are asked for him.
class BuddyCollectionData : public UniverseAssetDataContainer, public IErrorHandler {
  RT_CLASS(BuddyCollectionData, UniverseAssetDataContainer)
 public:
  using List = std::vector<rt::Ref<BuddyUserData>>;
  enum class Requested : bool { LeftOut, Included };

  // ---- Who

  rt::Ref<BuddyUserData> getBuddyByID(std::string_view userID, Requested requested = Requested::LeftOut) const;
  bool hasBuddy(std::string_view userID, Requested requested = Requested::LeftOut) const {
    return getBuddyByID(userID, requested) != nullptr;
  }
  int32_t getBuddyState(std::string_view userID) const;

  // Buddies before those who were asked, whoever is online first, then by name. Names come when people are loaded:
  // until then they are missing, and such buddies come last.
  enum class Sorted : bool { No, Yes };  // No: in the order of their coming
  List getBuddies(Sorted sorted = Sorted::Yes, Requested requested = Requested::LeftOut) const;
  List getBuddiesByState(int32_t state, Sorted sorted = Sorted::Yes) const;
  uint32_t getBuddiesCount(Requested requested = Requested::LeftOut) const;

  // ---- Where they are

  uint32_t countOnline() const { return countOnline_; }
  bool onlineStateReady() const { return onlineStateReady_; }  // it is known who is online
  void setOnlineStateReady(bool ready);
  const std::vector<std::string>& getBuddiesIDsByTable(const TableData& table) const;  // who play there

  // ---- What the player wants

  using Cancelable = BuddyUserData::Cancelable;
  void request_add(const std::string& userID, Cancelable cancelable = Cancelable::Yes,
                   const rt::Ref<Callback>& callback = nullptr);
  void handleError(const std::string& code, const rt::Value& data) override { announceError(*this, code, data); }

 protected:
  void assemble() override;
  void deserialize(const In& in) override;
  void addChild_before(DataValueObject& child) override;  // throws for somebody who is there already
  void removeChild_before(DataValueObject& child) override;

 private:
  void meet(const std::string& userID, int32_t state, const std::string& requestID = {});
  void order(List& buddies) const;
  void onState(rt::Event& event);
  void onOnline();
  void onLocation(rt::Event& event);
  void forget(const std::string& userID);

  using Place = std::pair<std::string, std::string>;  // room and table
  Place leaveTable(const std::string& userID);        // gives back where he was

  std::map<std::string, BuddyUserData*, std::less<>> byID_;
  std::map<std::string, Place> tableOf_;               // those who play, by user
  std::map<Place, std::vector<std::string>> usersAt_;  // the other way round
  uint32_t countOnline_ = 0;
  bool onlineStateReady_ = false;
};

}  // namespace poker
