#pragma once

#include <optional>
#include <string>
#include <vector>

#include "core/social/base/Component.h"
#include "core/social/base/User.h"
#include "core/social/loader/UsersLoader.h"

namespace social {

// The people of a network. Each network has its own subclass, which knows how they are loaded and where their pictures
// and pages are.
class Users : public Component {
  RT_CLASS(Users, Component)
 public:
  explicit Users(UsersAPILoaderClass usersLoaderClass = nullptr) : usersLoaderClass_(usersLoaderClass) {}

  // ---- Loading. The loaders aren't started yet.

  virtual rt::Ref<UsersLoader> getFriends(bool withInfo = false, int limit = 0);     // 0: at most 9999
  virtual rt::Ref<UsersLoader> getAppFriends(bool withInfo = false, int limit = 0);  // who play the game
  virtual rt::Ref<UsersLoader> getUsers(const std::vector<std::string>& ids);
  virtual rt::Ref<UsersLoader> getFriendsAvailableForCall(bool withInfo = false, int limit = 0);
  // These throw where the network has nothing like it.
  virtual rt::Ref<UsersLoader> getInvitableFriends(int limit = 0, int offset = 0);  // see `Features::invitableFriends`
  virtual rt::Ref<APILoader> getUserSettings();
  // Its response is whether the user, or the player, belongs to the group.
  virtual rt::Ref<APILoader> checkMembership(const std::string& group, const std::string& user = {});

  // ---- Pictures and pages

  virtual bool hasPhoto(const User& user, int width, int height) const;
  virtual std::string photoURL(const User& user, int width, int height) const;  // of the picture that fits best
  virtual std::string constructPhotoURL(const User& user, int size) const;      // from the id; size 0 to 2
  virtual std::string profileURL(const User& user) const;

  struct Dimensions {
    int width;
    int height;
  };
  // Of the small, the medium and the big picture. Nothing prefers the small ones, an empty list the big ones.
  virtual std::optional<std::vector<Dimensions>> photoDimensions() const { return std::nullopt; }

  // ---- From the network's records

  std::vector<rt::Ref<User>> constructUsers(const std::vector<rt::Value>& records, bool normalize = true);
  rt::Ref<User> constructUser(const rt::Value& record);  // null for nothing
  // `User`s of the records, or the ids that they are.
  std::vector<rt::Value> entriesOf(const std::vector<rt::Value>& records, bool areUsers);
  // Brings id and name into the game's form, in place.
  virtual rt::Value normalizeUser(const rt::Value& record) const;

 protected:
  void assemble() override;
  rt::Ref<UsersLoader> loaderFor(UsersAPILoaderParams params) const;

 private:
  UsersAPILoaderClass usersLoaderClass_;
};

}  // namespace social
