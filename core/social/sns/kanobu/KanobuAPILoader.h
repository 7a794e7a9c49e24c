#pragma once

#include "core/social/loader/APILoader.h"

namespace social {

// Calls Kanobu's interface. Every call is signed with the key of the login.
class KanobuAPILoader : public APILoader {
  RT_CLASS(KanobuAPILoader, APILoader)
 public:
  using APILoader::APILoader;

  // The method is a path. One that is signed stays as it is; fields that begin with "_" are never signed.
  void prepareAPI(const std::string& method, const rt::Value& params = {}) override;

 protected:
  bool handleResponse(const rt::Value& data) override;
};

}  // namespace social
