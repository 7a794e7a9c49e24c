#include "device/modules/Modules.h"

namespace device {

rt::Ref<ExtensionContext> makePaymentModule() { return nullptr; }

}  // namespace device
