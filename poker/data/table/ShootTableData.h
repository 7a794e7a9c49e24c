#pragma once

#include "poker/data/table/TableData.h"

namespace poker {

// A table of a shoot-out tournament.
class ShootTableData : public SitngoTableData {
  RT_CLASS(ShootTableData, SitngoTableData)
 public:
  using SitngoTableData::SitngoTableData;
};

}  // namespace poker
