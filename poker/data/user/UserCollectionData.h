#pragma once

#include <string>
#include <string_view>
#include <unordered_map>

#include "poker/data/user/BulkSocialUsersLoader.h"
#include "poker/data/user/PokerUser.h"

namespace poker {

// The people: everybody whom the client has met, one record each. A user who was made under a key is held until that
// group is released; from then on he stays only as long as somebody else holds him. The others are held for good.
class UserCollectionData : public UniverseAssetData {
  RT_CLASS(UserCollectionData, UniverseAssetData)
 public:
  static constexpr const char* CLIENTS = "createClientUser";  // the key of those who are met at tables

  // ---- Finding

  bool has(const std::string& id) const { return getUserByID(id) != nullptr; }
  rt::Ref<PokerUser> getUserByID(const std::string& id) const;  // null for a stranger
  bool hasSocialReady(const std::string& id) const;
  bool hasSocialReadyWithLevel(const std::string& id) const;

  // ---- Meeting

  // Finds the user or makes him, and reads the data into his record: a server's object, a `ZeltoUser` or the bare id.
  // The own player isn't read this way. Null where the data name nobody.
  rt::Ref<PokerUser> createUser(const In& data, const std::string& key = {});
  // Loads their names and pictures, too. The callback's `ids` then find them here.
  rt::Ref<UsersLoaderCallback> createUsersAndLoadSocial(const std::vector<std::string>& ids,
                                                        const std::string& key = {},
                                                        ProfileSource source = ProfileSource::Network);
  void weakenUsersByKey(const std::string& key);

  void clear();  // everybody leaves the universe
  std::string getDebugInfo() const;

 protected:
  void deserialize(const In& in) override;
  void removedFromUniverse() override;

 private:
  struct Entry {
    rt::Weak<PokerUser> user;
    rt::Ref<PokerUser> held;  // null once his group was released
    std::string key;          // empty without a group, and once it was released
  };
  std::unordered_map<std::string, Entry> entries_;
  rt::Ref<BulkSocialUsersLoader> loader_ = rt::make<BulkSocialUsersLoader>(this);
};

}  // namespace poker
