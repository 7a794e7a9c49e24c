#pragma once

#include <map>
#include <string>
#include <vector>

#include "core/loader/JSONLoader.h"
#include "core/social/base/Component.h"

namespace social {

// The game servers may not know who NaszaKlasa's players are. They mark their records in each reply, and before anybody
// reads it, names, sex and pictures come from the network. When the network doesn't answer, the reply stays as it came.
//
// While it waits, a reply is work in flight, which keeps its loader. Otherwise nothing is remembered of loaders.
class JSONLoaderManager : public Component {
  RT_CLASS(JSONLoaderManager, Component)
 public:
  static constexpr const char* MARK = "%$#";  // the value of "mark" in a user's record

  void destroy() override;

 protected:
  void assemble() override;

 private:
  using People = std::map<std::string, std::vector<rt::Ref<rt::Map>>>;  // their records, by user id

  void onComplete(rt::Event& event);
  static void extract(const rt::Value& reply, People& people);
  void loadSocialUsers(const rt::Ref<core::JSONLoader>& loader, const People& people);
  static void fill(const rt::Value& users, const People& people);
  void pass(core::JSONLoader& loader);

  const core::JSONLoader* passing_ = nullptr;  // whose completion comes for the second time
};

}  // namespace social
