#pragma once

#include "poker/core/service/CoreServiceComponent.h"

namespace poker {

class TableData;

// The open table.
class Game : public CoreServiceComponent {
  RT_CLASS(Game, CoreServiceComponent)
 public:
  TableData* gameTable() const { return nullptr; }
};

}  // namespace poker
