#pragma once

#include "poker/data/referral/ReferralData.h"

namespace poker {

class TablePrototypeData;

// Leads to a seat at any table of a group.
class PlayReferralData : public ReferralData {
  RT_CLASS(PlayReferralData, ReferralData)
 public:
  const std::string& tableGroupIdent() const { return tableGroupIdent_; }
  rt::Ref<TablePrototypeData> getProto() const;  // the group; null where there is none

 protected:
  void deserialize(const In& in) override;

 private:
  std::string tableGroupIdent_;
};

}  // namespace poker
