#pragma once

#include "poker/core/service/CoreServiceComponent.h"

namespace poker {

class XProxyDataEvent;

// Brings a lost connection back: after 3 seconds, and after each failure 1.5 seconds later, a hundred times. Subclasses
// show how it goes.
class CriticalErrors_ : public CoreServiceComponent {
  RT_CLASS(CriticalErrors_, CoreServiceComponent)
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
};

}  // namespace poker
