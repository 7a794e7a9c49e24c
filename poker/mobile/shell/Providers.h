#pragma once

#include <functional>
#include <string>
#include <vector>

#include "device/social/SocialNativeProvider.h"

namespace poker {

// The logins of this edition on this device, by the names that the choice of logins and the next start go by.
struct Providers {
  Providers() = delete;

  static constexpr const char* FACEBOOK = "Facebook";
  static constexpr const char* GAME_KIT = "GameKit";
  static constexpr const char* GOOGLE_PLUS = "GooglePlus";
  static constexpr const char* AMAZON_GAMES = "AmazonGames";
  static constexpr const char* MOBILE_DEVICE = "MobileDevice";  // as a guest
  static constexpr const char* MYWORLD = "MyWorld";
  static constexpr const char* ODNOKLASSNIKI = "Odnoklassniki";
  static constexpr const char* VKONTAKTE = "Vkontakte";
  static constexpr const char* LUMZO = "Lumzo";

  static std::vector<std::string> DEFAULT_PROVIDERS();  // in the order in which they are offered
  static bool canChange();  // the player may log out and choose another one
  static bool checkExternalProviderSupported(const std::string& login);
  static bool isViralAvailable();  // friends can be invited from here

  // Three of the networks are hidden from players whose languages point to no country that uses them.
  static bool fromSNG(const std::vector<std::string>& languages);
  static bool notRussian(const std::string& name);

  // A new one each time. Throws for a name that isn't in the list above.
  static rt::Ref<device::SocialNativeProvider> getProviderByName(const std::string& name);
  // Which login the referral data of a launch name; exactly one of the two is called.
  static void getProviderFromRefData(const std::string& refdata,
                                     const std::function<void(const std::string&)>& onSuccess,
                                     const std::function<void()>& onFail);
};

}  // namespace poker
