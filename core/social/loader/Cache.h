#pragma once

#include <string>

#include "core/social/base/User.h"

namespace social {

// Users and lists of users that a network was asked for, each kind with a lifetime of its own. It belongs to the
// signed-in player.
struct Cache {
  Cache() = delete;

  static constexpr const char* TYPE_USER = "user";

  static void setCacheTime(const std::string& type, int seconds);  // half an hour where none is set

  enum class Keep : bool { ForItsTime, ForGood };
  static void setData(const std::string& type, const std::string& key, const rt::Value& value,
                      Keep keep = Keep::ForItsTime);
  static rt::Value getData(const std::string& type, const std::string& key);  // null where there is nothing

  static void setUser(const rt::Ref<User>& user, Keep keep = Keep::ForItsTime);
  // Of the game's own class as soon as there can be one.
  static rt::Ref<User> getUser(const std::string& id);

  static void destroy();
};

}  // namespace social
