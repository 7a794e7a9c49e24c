#pragma once

#include "poker/data/content/ContentData.h"

namespace poker {

class RewardCollectionData;

// How the own player has done in a tournament, for the popup that tells him. A promotion to which the tournament
// belongs gives it its texts.
class ITournamentResult : public virtual IContentDataProvider {
 public:
  virtual bool win() const = 0;
  virtual int32_t roundNumber() const = 0;
  virtual int32_t place() const = 0;
  virtual RewardCollectionData* reward() const = 0;
  virtual void setContent(const rt::Ref<ContentData>& content) = 0;

 protected:
  ~ITournamentResult() = default;
};

}  // namespace poker
