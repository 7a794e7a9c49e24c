#pragma once

#include <map>
#include <vector>

#include "poker/core/service/CoreServiceComponent.h"
#include "runtime/Callback.h"

namespace poker {

// Counts how long the player does nothing, and calls whoever waits for that. What counts as doing something is told by
// a subclass; without one nothing is counted.
class Activity : public CoreServiceComponent {
  RT_CLASS(Activity, CoreServiceComponent)
 public:
  // Each is called once in every such time.
  void registerInactiveCallback(int32_t seconds, const rt::Callback& callback);
  void unregisterInactiveCallback(const rt::Callback& callback);
  int32_t inacitveTime() const { return inacitveTime_; }  // seconds

 protected:
  virtual rt::EventDispatcher* dispatcher() const { return nullptr; }
  virtual std::vector<std::string> eventList() const { return {}; }
  void initialize_() override;
  void destroy_() override;

 private:
  void onTick();
  void onActivity() { inacitveTime_ = 0; }

  int32_t inacitveTime_ = 0;
  std::map<int32_t, std::vector<rt::Callback>> callbacks_;  // by their seconds
  rt::Ref<rt::Timer> timer_;
};

}  // namespace poker
