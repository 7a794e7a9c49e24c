#pragma once

#include "poker/core/service/CoreServiceComponent.h"

namespace poker {

class XProxyDataEvent;

// Brings a lost connection back: after 3 seconds, and after each failure 1.5 seconds later, a hundred times. Subclasses
// show how it goes.
class CriticalErrors_ : public CoreServiceComponent {
  RT_CLASS(CriticalErrors_, CoreServiceComponent)
 public:
  // The player is there and doesn't want to wait for the next time. However often he asks, there is one try in 3
  // seconds, and the schedule goes on as if there had been none.
  void reviveNow();

 protected:
  enum class State { STATE_CLEAR, STATE_FAIL, STATE_CLOSED_TRY, STATE_ERROR_TRY };

  void initialize_() override;
  void destroy_() override;
  virtual void notifyState(State) {}
  virtual double getDelay() const { return (reconnectCount + 1) * 1.5; }  // seconds

  int32_t reconnectCount = 0;  // losses since the last connection

 private:
  void onEstablished();
  void onLost(XProxyDataEvent& event);
  void revive();

  rt::Alarm revival_;
  int64_t revivedAt_ = 0;
  bool isExtra_ = false;  // the running try; the next time is set already
};

}  // namespace poker
