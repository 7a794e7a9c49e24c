#pragma once

#include "poker/data/referral/ReferralData.h"

namespace poker {

// A link to a promotion.
class SocialActionReferralData : public ReferralData {
  RT_CLASS(SocialActionReferralData, ReferralData)
 public:
  const std::string& actionIdent() const { return actionIdent_; }

 protected:
  void deserialize(const In& in) override {
    ReferralData::deserialize(in);
    in("social_action", actionIdent_);
  }
  void deserializeHref(const Arguments& arguments) override {
    if (type() == ReferralType::SOCIAL_ACTION) actionIdent_ = argument(arguments, 0);
  }

 private:
  std::string actionIdent_;
};

}  // namespace poker
