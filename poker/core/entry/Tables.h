#pragma once

#include "poker/core/service/CoreServiceComponent.h"

namespace poker {

// Enters and leaves tables.
class Tables : public CoreServiceComponent {
  RT_CLASS(Tables, CoreServiceComponent)
 public:
  enum class Send : bool { No, Yes };
  bool canLeaveTable() const { return false; }
  void leaveTable(Send /*send*/ = Send::Yes) {}
};

}  // namespace poker
