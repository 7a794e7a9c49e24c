#include "device/helpshift/HelpshiftSDK.h"

#include <stdexcept>

#include "core/external/External.h"
#include "core/utils/Console.h"
#include "core/utils/Credentials.h"
#include "core/utils/Platform.h"
#include "device/application/AirApplication.h"
#include "device/application/AirApplicationState.h"
#include "device/application/Run.h"

namespace device {

namespace {

using core::External;
using core::Platform;

struct Instance : rt::Object {
  rt::Ref<HelpshiftSDK> sdk;
};

}  // namespace

HelpshiftSDK* HelpshiftSDK::instance() { return ofRun<Instance>().sdk.get(); }

HelpshiftSDK::HelpshiftSDK(std::string apiKey, std::string domain, std::string appId)
    : apiKey_(std::move(apiKey)), domain_(std::move(domain)), appId_(std::move(appId)) {
  emulationSupported = true;
}

void HelpshiftSDK::assemble() {
  if (instance()) throw std::logic_error("HelpshiftSDK is a singletone. Please, use HelpshiftSDK.instance instead");
  ofRun<Instance>().sdk = this;
  if (!Platform::ios() || AirApplicationState::lastInvocation()) return initialize();
  AirApplication::addEventListener(External::APP_INVOKE, rt::Listener(this, &HelpshiftSDK::onInvoke).once());
}

void HelpshiftSDK::onInvoke(AirEvent& event) {
  auto* invocation = event.data.as<InvocationData>();
  core::log("HelpshiftSDK.onInvoke" + (invocation ? invocation->toString() : std::string()));
  initialize();
}

void HelpshiftSDK::initialize() {
  context = createCoreContext("Helpshift");
  call("init", apiKey_, domain_, appId_, nullptr);
}

void HelpshiftSDK::login(const std::string& id, const rt::Value& name, const rt::Value& email) {
  core::log("HelpshiftSDK.login = " + id + "|" + name.toText() + "|" + core::masked(rt::fromValue<std::string>(email)));
  call("login", id, name, email);
}

int HelpshiftSDK::getNotificationCount() {
  int count = call("getNotificationCount").toInt();
  core::log("HelpshiftSDK.getNotificationCount = " + std::to_string(count));
  return count;
}

void HelpshiftSDK::close() {
  if (Platform::ios()) call("close");
}

rt::Value HelpshiftSDK::emucall(std::string_view function, rt::Arguments) {
  return function == "getNotificationCount" ? rt::Value(0) : rt::Value();
}

}  // namespace device
