#pragma once

#include "core/social/loader/APILoader.h"

namespace social {

// Calls Odnoklassniki's interface. Every call is signed with the keys of the login.
class OdnoklassnikiAPILoader : public APILoader {
  RT_CLASS(OdnoklassnikiAPILoader, APILoader)
 public:
  using APILoader::APILoader;

  void prepareAPI(const std::string& method,
                  const rt::Value& params = {}) override;  // one that is signed stays as it is

  static void signRequest(rt::Map& params);
  static inline std::string SECRET_KEY;  // of the application; only the network's page tells it

 protected:
  bool handleResponse(const rt::Value& data) override;
};

}  // namespace social
