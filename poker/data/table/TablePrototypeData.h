#pragma once

#include "poker/data/prototype/PrototypeData.h"

namespace poker {

// A group of tables.
class TablePrototypeData : public PrototypeData {
  RT_CLASS(TablePrototypeData, PrototypeData)
 public:
  TablePrototypeData() : PrototypeData(PrototypeCategoryType::TABLE) {}

  int32_t maxPlayers() const { return 0; }
};

}  // namespace poker
