#pragma once

#include <cstdint>
#include <functional>
#include <string>
#include <vector>

#include "runtime/Value.h"

namespace social {

// What a network is asked about users.
struct UsersAPILoaderParams {
  enum Type : int {
    TYPE_FRIENDS = 1,
    TYPE_APPFRIENDS = 2,  // who play the game
    TYPE_PROFILES = 3,    // of the given ids
    TYPE_INVITABLE_FRIENDS = 4,
    TYPE_CALLABLE_FRIENDS = 5
  };
  // Whether an entry of the answer stays in it.
  using Filter = std::function<bool(const rt::Value& entry, size_t index, const std::vector<rt::Value>& entries)>;

  Type type = TYPE_PROFILES;
  std::vector<std::string> ids;
  bool withInfo = false;  // whole users, not only their ids
  int limit = 0;          // of what the network is asked for; 0 is none
  int offset = 0;
  int postLimit = 0;  // of what remains after the filter; 0 is none
  int severity = 1;   // of the loads (core/loader/UniLoader.h)
  double retryDelay = 0;
  Filter filter;

  // Where the answer is cached.
  std::string cacheType() const { return cacheType(type); }
  static std::string cacheType(Type type) { return "users-loader-" + std::to_string(type); }
  std::string cacheKey() const;

  std::string toString() const;
};

}  // namespace social
