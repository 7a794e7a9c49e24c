#include "device/application/Run.h"

#include <utility>

namespace device {

std::vector<void (*)()>& detail::keptObjects() {
  static auto* forget = new std::vector<void (*)()>;
  return *forget;
}

void beginRun() {
  for (auto forget : std::exchange(detail::keptObjects(), {})) forget();
}

}  // namespace device
