#pragma once

#include <vector>

#include "runtime/Value.h"

namespace core {

// What pages may ask the gateway to offer at once: the runtime's classes and functions. What this runtime lacks is a
// name alone, and whoever asks for it gets null.
std::vector<rt::Value> basicClasses();
std::vector<rt::Value> advancedClasses();

}  // namespace core
