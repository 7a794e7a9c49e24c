#pragma once

#include "core/social/loader/IUsersAPILoader.h"

namespace social {

// The loaders for all logins with a device. Profiles of these players lie on the game host.
class MobileDeviceAPILoader : public APILoader {
  RT_CLASS(MobileDeviceAPILoader, APILoader)
 public:
  using APILoader::APILoader;

  static inline std::string token;  // that the player's account gave for servers

  void start() override;  // fails at once where there is nobody to ask

 protected:
  bool handleResponse(const rt::Value& data) override;

  void prepareProfiles(const std::vector<std::string>& ids);
  // After the completion: all but the player himself. Who was asked for without his account's kind comes without it.
  std::vector<rt::Value> profiles(const std::vector<std::string>& ids) const;
};

}  // namespace social
