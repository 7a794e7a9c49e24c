#pragma once

#include "poker/data/table/TableAssetData.h"

namespace poker {

// One table.
class TableData : public TableAssetDataContainer {
  RT_CLASS(TableData, TableAssetDataContainer)
 public:
  TableData* table() const override { return const_cast<TableData*>(this); }
};

}  // namespace poker
