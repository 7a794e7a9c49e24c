#pragma once

#include <string>

#include "poker/data/tree/UniverseAssetData.h"

namespace poker {

class ContentData;

// Whatever shows content of the servers.
class IContentDataProvider {
 public:
  virtual ContentData* content() const = 0;
  virtual std::string context() const { return "offers"; }  // the folder of its pictures

 protected:
  ~IContentDataProvider() = default;
};

// Texts and pictures that the servers decide on.
class ContentData : public UniverseAssetDataContainer, public IContentDataProvider {
  RT_CLASS(ContentData, UniverseAssetDataContainer)
 public:
  ContentData* content() const override { return const_cast<ContentData*>(this); }
  virtual std::string iconIdent() const { return {}; }
  virtual std::string backgroundIdent() const { return {}; }
};

}  // namespace poker
