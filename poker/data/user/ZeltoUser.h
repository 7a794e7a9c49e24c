#pragma once

#include <array>

#include "core/social/base/User.h"

namespace poker {

class UserData;

// The social side of a `UserData`: name, pictures, country. It announces changes of name and pictures on that record.
class ZeltoUser : public social::User {
  RT_CLASS(ZeltoUser, social::User)
 public:
  using User::User;

  UserData* user() const { return user_; }  // null while it belongs to none
  void setUser(UserData* user) { user_ = user; }

  void setData(const rt::Value& data) override;
  // What a `UserData` reads from it: the data that were given last, and what is known by now.
  rt::Value initData() const;

  void setName(const std::string& value) override;
  // The small, the medium and the big picture. Nothing leaves one alone, an empty text removes it.
  using Url = std::optional<std::string>;
  void setPhotos(const Url& photo, const Url& medium = std::nullopt, const Url& big = std::nullopt);

  bool isReady() const;  // a name and a picture are known
  int32_t friendCount() const { return friendCount_; }
  bool isSystem() const { return ident == "@sys"; }  // the game's own user, who stands in as croupier
  int level() const override;

 private:
  using Photos = std::array<std::string, 3>;
  void announce(std::string_view type);

  UserData* user_ = nullptr;  // which clears it
  std::string ownName_;       // these two only tell whether something has changed
  Photos ownPhotos_;
  rt::Value initData_;
  int32_t friendCount_ = 0;
};

}  // namespace poker
