#include "device/application/AirApplicationState.h"

#include "core/external/External.h"
#include "core/utils/Console.h"
#include "device/application/AirApplication.h"
#include "device/application/AirEvent.h"
#include "device/application/Device.h"
#include "device/application/Run.h"

namespace device {

namespace {

using core::External;

class Watcher : public rt::Object {
 public:
  void init() {
    auto& system = rt::Application::get();
    system.listen(rt::Application::ACTIVATE, this, &Watcher::onActivate);
    system.listen(rt::Application::DEACTIVATE, this, &Watcher::onDeactivate);
    system.listen(rt::InvokeEvent::INVOKE, this, &Watcher::onInvoke);
    External::subscribe(External::APP_INVOCATION_GET_LAST, {this, &Watcher::last});
    External::subscribe(External::APP_CHECK_FOREGROUND, {this, &Watcher::isForeground});
    if (auto launch = system.takeLaunch()) onInvoke(*launch);
    Device::setBatteryMonitorEnabled(!inBackground);
  }

  void destroy() {
    auto& system = rt::Application::get();
    system.unlisten(rt::Application::ACTIVATE, this, &Watcher::onActivate);
    system.unlisten(rt::Application::DEACTIVATE, this, &Watcher::onDeactivate);
    system.unlisten(rt::InvokeEvent::INVOKE, this, &Watcher::onInvoke);
    lastInvocation = nullptr;
    if (!External::available()) return;
    External::unsubscribe(External::APP_INVOCATION_GET_LAST, {this, &Watcher::last});
    External::unsubscribe(External::APP_CHECK_FOREGROUND, {this, &Watcher::isForeground});
  }

  bool inBackground = false;
  rt::Ref<InvocationData> lastInvocation;

 private:
  rt::Value last() { return lastInvocation; }
  bool isForeground() { return !inBackground; }

  void onActivate() {
    if (inBackground) change(false, "AirApplicationState: APP_FOREGROUND", External::APP_FOREGROUND);
  }
  void onDeactivate() {
    if (!inBackground) change(true, "AirApplicationState: APP_BACKGROUND", External::APP_BACKGROUND);
  }
  void change(bool background, const char* line, const char* type) {
    core::log(line);
    inBackground = background;
    AirApplication::dispatchEvent(*rt::make<AirEvent>(type));
    if (External::available()) External::call(type);
    Device::setBatteryMonitorEnabled(!background);
  }

  void onInvoke(rt::InvokeEvent& event) {
    auto invocation = rt::make<InvocationData>(event);
    core::log("AirApplication.onInvoke" + invocation->toString());
    if (event.reason == rt::InvokeEvent::NOTIFICATION) {
      AirApplication::notifier().setLastNotifyData(rt::fromValue<std::string>(event.notification["d"]));
    }
    lastInvocation = invocation;
    AirApplication::dispatchEvent(*rt::make<AirEvent>(External::APP_INVOKE, invocation));
    if (External::available()) External::call(External::APP_INVOKE, invocation);
  }
};

Watcher& watcher() { return ofRun<Watcher>(); }

}  // namespace

bool AirApplicationState::inBackground() { return watcher().inBackground; }
rt::Ref<InvocationData> AirApplicationState::lastInvocation() { return watcher().lastInvocation; }
void AirApplicationState::init() { watcher().init(); }
void AirApplicationState::destroy() { watcher().destroy(); }

}  // namespace device
