#pragma once

#include "poker/core/table/CoreServiceGameComponent.h"

namespace poker {

// Turns the server's messages about seats and hands into commands.
class TableManager : public CoreServiceGameComponent {
  RT_CLASS(TableManager, CoreServiceGameComponent)
};

}  // namespace poker
