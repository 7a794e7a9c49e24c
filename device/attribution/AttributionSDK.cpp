#include "device/attribution/AttributionSDK.h"

namespace device {

void AttributionSDK::assemble() {
  ANE::assemble();
  emulationSupported = true;
  if (key_.empty()) return;
  context = createCoreContext("Attribution");
  call("init", key_, storeID_);
}

rt::Value AttributionSDK::emucall(std::string_view function, rt::Arguments) {
  if (function == "loadConversion") emulate(CONVERSION_FAILED);
  return {};
}

}  // namespace device
