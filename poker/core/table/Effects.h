#pragma once

#include "poker/core/table/CoreServiceGameComponent.h"

namespace poker {

// Effects of the table and its players.
class Effects : public CoreServiceGameComponent {
  RT_CLASS(Effects, CoreServiceGameComponent)
};

}  // namespace poker
