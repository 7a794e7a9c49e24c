#pragma once

#include "core/social/base/Users.h"

namespace social {

// Answers at once, that there is nobody.
class TestSnsUsersLoader : public UsersLoaderOf<APILoader> {
  RT_CLASS(TestSnsUsersLoader, APILoader)
 public:
  using UsersLoaderOf::UsersLoaderOf;

  void start() override { completeCustomResponse(rt::map()); }
  std::vector<rt::Value> entries() const override { return {}; }
};

class TestSnsUsers : public Users {
  RT_CLASS(TestSnsUsers, Users)
 public:
  TestSnsUsers() : Users(&UsersAPILoader::make<TestSnsUsersLoader>) {}

  std::optional<std::vector<Dimensions>> photoDimensions() const override { return std::vector<Dimensions>(); }
};

}  // namespace social
