#pragma once

#include <string>

#include "poker/data/tree/UniverseAssetData.h"
#include "poker/events/ReferralDataEvent.h"

namespace poker {

// A link into the game: the place or the action that it names.
class ReferralData : public UniverseAssetData {
  RT_CLASS(ReferralData, UniverseAssetData)
 public:
  const std::string& type() const { return type_; }
  virtual std::string localeKey() const { return type_; }  // the name of its text
  // As long as nobody listens, nothing happens.
  void request_activate() { dispatch<ReferralDataEvent>(ReferralDataEvent::REQUEST_ACTIVATE, true, true); }

 protected:
  std::string type_;
};

}  // namespace poker
