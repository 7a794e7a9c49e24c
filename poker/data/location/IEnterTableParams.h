#pragma once

#include "poker/data/tree/UniverseAssetData.h"

namespace poker {

// A request to be let in to a table: it writes itself into the message of its command.
class IEnterTableParams : public UniverseAssetData {
  RT_CLASS(IEnterTableParams, UniverseAssetData)
 public:
  virtual const char* commandName() const = 0;
};

}  // namespace poker
