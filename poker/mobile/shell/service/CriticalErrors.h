#pragma once

#include "poker/core/service/CriticalErrors_.h"

namespace poker {

// Shows the player that the line to the game servers is down, and that he has logged in elsewhere. Once nobody tries to
// restore the line any more, the start has failed.
class CriticalErrors : public CriticalErrors_ {
  RT_CLASS(CriticalErrors, CriticalErrors_)
 public:
  static constexpr const char* GIVEN_UP = "criticalErrors.givenUp";  // said on the service

  bool connectionError() const { return connectionError_; }  // the line is being restored

 protected:
  void initialize_() override;
  void initializeOnConnectionEstablised_() override;
  void notifyState(State state) override;

 private:
  void onEstablished(XProxyDataEvent& event);
  void onError(XProxyDataEvent& event);
  void showReconnect();
  void hideReconnect();

  bool connectionError_ = false;
};

}  // namespace poker
