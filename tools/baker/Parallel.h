#pragma once

#include <cstddef>
#include <functional>

namespace baker {

// Runs it for 0 to count - 1, on every core. The first exception is thrown again here.
void parallel(size_t count, const std::function<void(size_t)>& run);

}  // namespace baker
