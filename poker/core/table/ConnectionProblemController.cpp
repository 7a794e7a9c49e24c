#include "poker/core/table/ConnectionProblemController.h"

#include "core/data/In.h"
#include "poker/core/table/IGameController.h"
#include "poker/data/config/CoreConfig.h"
#include "poker/data/proxy/XProxyData.h"
#include "poker/events/XProxyDataEvent.h"

namespace poker {

void ConnectionProblemController::initialize_() {
  CoreServiceGameComponent::initialize_();
  int32_t delay = core::In(CoreConfig::START_INFO).get("game_min_packet_delay", 0);
  if (delay != 0) delay_ = delay;
  xlisten(TCPCommand::GAME_STARTED_IN, this, &ConnectionProblemController::onHandStarted);
  xlisten(TCPCommand::GAME_END_IN, this, &ConnectionProblemController::onHandEnded);
  xlisten(core::XEvent::DATA, this, &ConnectionProblemController::onData);
  xlisten(core::XEvent::CONNECTION_RESTORING, this, &ConnectionProblemController::onRestoring);
  xlisten(core::XEvent::CONNECTION_RESTORED, this, &ConnectionProblemController::onRestored);
  xlisten(core::XEvent::ERROR, this, &ConnectionProblemController::onError);
}

void ConnectionProblemController::semiDestroy_() {
  silence_.stop();
  CoreServiceGameComponent::semiDestroy_();
}

void ConnectionProblemController::destroy_() {
  semiDestroy();
  CoreServiceGameComponent::destroy_();
}

void ConnectionProblemController::onHandStarted() {
  isHandRunning_ = true;
  watch();
}

void ConnectionProblemController::onHandEnded() {
  isHandRunning_ = false;
  silence_.stop();
}

void ConnectionProblemController::onData() {
  if (!isHandRunning_) return;
  watch();
  warn(false);
}

void ConnectionProblemController::onError(XProxyDataEvent& event) {
  if (!event.data["fatal"].toBool()) calm();
}

void ConnectionProblemController::watch() {
  silence_.set(delay_ * 1000.0, this, &ConnectionProblemController::onSilence);
}

void ConnectionProblemController::calm() {
  silence_.stop();
  warn(false);
}

void ConnectionProblemController::warn(bool isOn) {
  if (std::exchange(isWarned_, isOn) == isOn) return;
  silence_.stop();
  controller().warnConnectionProblem(isOn);
}

}  // namespace poker
