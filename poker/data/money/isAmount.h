#pragma once

#include <cmath>

namespace poker {

// Servers and records write an amount that isn't given as 0, or not at all.
inline bool isAmount(double value) { return value != 0 && !std::isnan(value); }

}  // namespace poker
