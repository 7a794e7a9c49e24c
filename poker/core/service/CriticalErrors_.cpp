#include "poker/core/service/CriticalErrors_.h"

#include <climits>

#include "core/utils/Console.h"
#include "poker/data/proxy/XProxyData.h"
#include "poker/events/XProxyDataEvent.h"

namespace poker {

constexpr int32_t RECON_MAX = 100;
constexpr int64_t MIN_INTERVAL = 3000;

void CriticalErrors_::initialize_() {
  CoreServiceComponent::initialize_();
  // Everybody else has drawn his conclusions first.
  xlisten(core::XEvent::CONNECT_ERROR, this, &CriticalErrors_::onLost, INT_MIN);
  xlisten(core::XEvent::CONNECTION_CLOSED, this, &CriticalErrors_::onLost, INT_MIN);
  xlisten(core::XEvent::ESTABLISHED, this, &CriticalErrors_::onEstablished);
}

void CriticalErrors_::onEstablished() {
  revival_.stop();  // an extra try has succeeded
  isExtra_ = false;
  reconnectCount = 0;
  notifyState(State::STATE_CLEAR);
}

void CriticalErrors_::onLost(XProxyDataEvent& event) {
  bool isClose = event.type() == core::XEvent::CONNECTION_CLOSED;
  if (destroyed() || (isClose && event.reason == core::XEvent::CLOSE_REASON_MANUAL)) return;
  core::log("__CriticalErrors handle");
  if (std::exchange(isExtra_, false)) return;
  if (++reconnectCount > RECON_MAX) return notifyState(State::STATE_FAIL);
  // Somebody else may have tried, too, and failed in between: there is still only one next time.
  revival_.set(getDelay() * 1000, this, &CriticalErrors_::revive);
  notifyState(isClose ? State::STATE_CLOSED_TRY : State::STATE_ERROR_TRY);
}

// An extra try that still runs takes the place of this one.
void CriticalErrors_::revive() {
  isExtra_ = revival_.running();
  revivedAt_ = rt::Loop::get().now();
  xproxy()->reviveAll();
}

void CriticalErrors_::reviveNow() {
  if (revival_.running() && rt::Loop::get().now() - revivedAt_ >= MIN_INTERVAL) revive();
}

void CriticalErrors_::destroy_() {
  revival_.stop();
  CoreServiceComponent::destroy_();
}

}  // namespace poker
