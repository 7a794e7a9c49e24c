#pragma once

#include "core/social/loader/APILoader.h"

namespace social {

// Asks the container one or several things at once, directly or through the game host. What it refuses is missing from
// the results, and the last refusal is the error.
class OpenSocialAPILoader : public APILoader {
  RT_CLASS(OpenSocialAPILoader, APILoader)
 public:
  using APILoader::APILoader;

  struct Query {
    std::string method;
    rt::Value params = {};
  };
  enum class Results : bool { List, First };  // what the response is

  void prepareAPI(const std::string& method, const rt::Value& params = {}) override;  // for a response of its own
  void prepareAPIBatch(const std::vector<Query>& queries, Results results = Results::List);
  void callAPIBatch(const std::vector<Query>& queries, Results results = Results::List) {
    prepareAPIBatch(queries, results);
    start();
  }

  // Of the login
  static inline bool USE_SERVER_PROXY = false;
  static inline std::string RPC_ENDPOINT;  // the container's address for programs
  static inline std::string SECURITY_TOKEN;

 protected:
  bool handleResponse(const rt::Value& reply) override;

 private:
  Results results_ = Results::List;
};

}  // namespace social
