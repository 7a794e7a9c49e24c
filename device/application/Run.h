#pragma once

#include <vector>

#include "runtime/Object.h"

namespace device {

namespace detail {
std::vector<void (*)()>& keptObjects();
}

// The one object of a class that lives as long as the program runs, and so outlasts restarts of the client. The first
// use makes it.
template <class T>
T& ofRun() {
  static auto* object = new rt::Ref<T>;
  if (!*object) {
    *object = rt::make<T>();
    detail::keptObjects().push_back([] { *object = nullptr; });
  }
  return **object;
}

// Forgets them all, as if the program had just been started: for tests, and when another profile is chosen.
void beginRun();

}  // namespace device
