#pragma once

#include "runtime/Value.h"

namespace device {

// What the store sells under emulation: a map from product ids to records.
rt::Ref<rt::Map> emulatedProducts();

}  // namespace device
