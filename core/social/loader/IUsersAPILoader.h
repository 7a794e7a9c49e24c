#pragma once

#include <vector>

#include "core/social/loader/APILoader.h"
#include "core/social/loader/UsersAPILoaderParams.h"

namespace social {

// What an `APILoader` that asks a network for users adds.
class IUsersAPILoader {
 public:
  // After the completion: `User`s, or the ids as texts.
  virtual std::vector<rt::Value> entries() const = 0;
  virtual bool hasInfo() const = 0;  // whether they are users

 protected:
  ~IUsersAPILoader() = default;
};

// A network's loader that asks for users: `class MyWorldUsersLoader : public UsersLoaderOf<MyWorldAPILoader>`.
template <class Loader>
class UsersLoaderOf : public Loader, public IUsersAPILoader {
 public:
  explicit UsersLoaderOf(const UsersAPILoaderParams& params = {})
      : Loader(params.severity, params.retryDelay), params_(params) {}
  bool hasInfo() const override { return params_.withInfo; }

 protected:
  UsersAPILoaderParams params_;
};

// A new loader of one network, under both of its faces.
struct UsersAPILoader {
  rt::Ref<APILoader> loader;
  IUsersAPILoader* users = nullptr;

  template <class T>
  static UsersAPILoader make(const UsersAPILoaderParams& params) {
    auto loader = rt::make<T>(params);
    return {loader, loader.get()};
  }
};

// How a network's loaders are made: `&UsersAPILoader::make<MobileDeviceUsersLoader>`.
using UsersAPILoaderClass = UsersAPILoader (*)(const UsersAPILoaderParams& params);

}  // namespace social
