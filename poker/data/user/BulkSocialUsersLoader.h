#pragma once

#include <map>

#include "core/social/loader/UsersLoader.h"
#include "poker/data/proxy/Callback.h"
#include "runtime/Loop.h"

namespace poker {

class UserCollectionData;

// Who is asked for names and pictures: the users' network, or the game server.
enum class ProfileSource : bool { Network, GameServer };

// The end of a request for users. On success the people of the universe know them.
class UsersLoaderCallback : public Callback {
  RT_CLASS(UsersLoaderCallback, Callback)
 public:
  explicit UsersLoaderCallback(std::vector<std::string> userIDs = {}) : ids(std::move(userIDs)) {}
  const std::vector<std::string> ids;
};

// Gathers the requests for users' names and pictures for a tenth of a second and sends them together. The people cache
// owns it and gets everybody who arrives.
class BulkSocialUsersLoader : public rt::EventDispatcher {
  RT_CLASS(BulkSocialUsersLoader, rt::EventDispatcher)
 public:
  explicit BulkSocialUsersLoader(UserCollectionData* people = nullptr) : people_(people) {}

  // Who isn't known yet is made under the key. Who is on his way already isn't asked for again, but waited for.
  rt::Ref<UsersLoaderCallback> loadUsers(const std::vector<std::string>& ids, const std::string& key = {},
                                         ProfileSource source = ProfileSource::Network);
  void destroy();  // callbacks that still wait hear nothing

 private:
  // One call of `loadUsers`, which waits for every batch that brings one of its users.
  struct Request : rt::Object {
    rt::Ref<UsersLoaderCallback> callback;
    size_t missing = 0;
    bool isFailed = false;
  };
  struct Batch {
    ProfileSource source;
    std::map<std::string, std::string> users;  // the keys by id
    std::vector<rt::Ref<Request>> requests;
    rt::Ref<social::UsersLoader> loader;
  };

  static void join(Batch& batch, const rt::Ref<Request>& request);
  void send();
  void onLoaded(rt::Event& event);
  void finish(Batch& batch, bool isLoaded);

  UserCollectionData* people_;
  std::optional<Batch> pending_;
  std::vector<Batch> sent_;
  rt::Alarm alarm_;
};

}  // namespace poker
