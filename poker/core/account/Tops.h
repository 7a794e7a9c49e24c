#pragma once

#include <map>

#include "core/loader/JSONLoader.h"
#include "poker/core/service/CoreServiceComponent.h"
#include "poker/events/TopsEvent.h"

namespace poker {

// Loads the leaderboards when somebody wants to see them, and keeps the last one of each type. A `TopsEvent` tells that
// one has come.
class Tops : public CoreServiceComponent {
  RT_CLASS(Tops, CoreServiceComponent)
 public:
  static constexpr int32_t DEF_COUNT = 100;  // rows

  // Of a `TopType`; another one throws. While the same is on its way, nothing is sent, unless its line seems dead.
  void load(const std::string& type = TopType::TOP_WEEK, int32_t count = DEF_COUNT);
  bool isLoading(const std::string& type) const;
  const TopsEvent::Rows* getTopsData(const std::string& type) const;  // null until it has been loaded

  UserData* weekLeader() const;  // of the weekly tournament; the hostess until he is known

 private:
  struct Request {
    int32_t count = 0;
    int64_t since = 0;                 // milliseconds of the loop
    rt::Ref<core::JSONLoader> loader;  // null once it is answered
  };
  void onLoaded(const std::string& type, const core::In& reply);

  std::map<std::string, Request> requests_;  // the latest of each type
  std::map<std::string, TopsEvent::Rows> rows_;
};

}  // namespace poker
