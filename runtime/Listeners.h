#pragma once

#include <cstddef>

namespace rt {

// The listeners of all event dispatchers, to find those that nobody takes back.
size_t allListeners() noexcept;

}  // namespace rt
