#pragma once

#include "core/social/base/Users.h"
#include "core/social/sns/mobiledevice/LumzoAPILoader.h"

namespace social {

// The people whom a player of the messenger knows: his address book there. The names in it are shown in the game, too.
class LumzoUsers : public Users {
  RT_CLASS(LumzoUsers, Users)
 public:
  LumzoUsers();

  rt::Value normalizeUser(const rt::Value& contact) const override;

  // The messenger's last answer, which stands in for a new one while it is fresh, and in the background. Nothing before
  // the first.
  rt::Value recentContacts() const;
  void setContacts(const rt::Value& answer);

 private:
  rt::Value contacts_;
  int64_t contactsTime_ = 0;
};

class LumzoUsersLoader : public UsersLoaderOf<LumzoAPILoader> {
  RT_CLASS(LumzoUsersLoader, LumzoAPILoader)
 public:
  using UsersLoaderOf::UsersLoaderOf;

  void start() override;
  std::vector<rt::Value> entries() const override;

 protected:
  void assemble() override;
  bool handleResponse(const rt::Value& data) override;

 private:
  bool isForContacts() const;
  static LumzoUsers& people();
};

}  // namespace social
